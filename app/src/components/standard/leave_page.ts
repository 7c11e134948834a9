/** What the back buttons of the navigation bars do. */

import type { Navigator } from '#toolkit/navigator/navigator.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'

let pages: Navigator | undefined

/** Called once, at start-up, with the navigator that holds the app's pages. */
export function setPageNavigator(navigator: Navigator): void {
  pages = navigator
}

/** Closes the page that the view is on, and no other, unless `onBack` keeps it. */
export function useLeavePage(onBack: (() => boolean) | undefined): () => void {
  const { route } = useRoute()
  return () => {
    if (!pages) throw new Error('The navigation bars know no navigator')
    if (!onBack || onBack()) pages.close(route)
  }
}
