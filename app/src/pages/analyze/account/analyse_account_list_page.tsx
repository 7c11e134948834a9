import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function AnalyseAccountListPage() {
  return <PlaceholderPage title="选择账户" />
}
