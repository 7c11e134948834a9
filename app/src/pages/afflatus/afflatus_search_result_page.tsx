import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function AfflatusSearchResultPage() {
  return <PlaceholderPage title="搜索结果" />
}
