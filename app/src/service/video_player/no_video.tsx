import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'

/** Shown when the list no longer has the video. */
export function NoVideo() {
  return (
    <PMNavigationWidget colorStyle="Black">
      <PMEmptyPage type="NoVideo" colorStyle="Black" />
    </PMNavigationWidget>
  )
}
