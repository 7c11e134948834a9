/** Stands where a page is still to come. */

import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'

export function PlaceholderPage({ title }: { title: string }) {
  return <QNavigationBar title={title}>{null}</QNavigationBar>
}
