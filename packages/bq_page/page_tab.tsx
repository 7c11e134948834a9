import { type ReactNode, useMemo } from 'react'
import { RoutePlaceContext, useRoute } from '#toolkit/navigator/use_route.ts'

/** One of several views of a page of which the user sees the selected one only. */
export function PageTab({ isSelected, children }: { isSelected: boolean; children: ReactNode }) {
  const page = useRoute()
  const place = useMemo(
    () => ({
      ...page,
      isTop: page.isTop && isSelected,
      isVisible: page.isVisible && isSelected,
    }),
    [page, isSelected],
  )
  return <RoutePlaceContext value={place}>{children}</RoutePlaceContext>
}
