import { useRoute } from '#toolkit/navigator/use_route.ts'

/** Closes the page that the view is on, and no other, unless `onBack` keeps it. */
export function useLeavePage(onBack: (() => boolean) | undefined): () => void {
  const { close } = useRoute()
  return () => {
    if (!onBack || onBack()) close()
  }
}
