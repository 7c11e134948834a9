import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function AfflatusSearchPage() {
  return <PlaceholderPage title="灵感搜索" />
}
