/** Stands where a page is still to come. */

import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'

export function PlaceholderPage({ title }: { title: string }) {
  return <QNavigationBar title={title}>{null}</QNavigationBar>
}

/** The same for a tab, which has no way back. */
export default function PlaceholderTab({ title }: { title: string }) {
  return <h1>{title}</h1>
}
