/** Stands where a page is still to come. */

import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'

export function PlaceholderPage({ title }: { title: string }) {
  return <QNavigationBar title={title}>{null}</QNavigationBar>
}

/** The same for a tab, which has no way back. */
export function PlaceholderTab({ title }: { title: string }) {
  return (
    <PMNavigationWidget title={title} showBack={false}>
      {null}
    </PMNavigationWidget>
  )
}
