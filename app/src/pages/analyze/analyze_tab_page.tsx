import { PlaceholderTab } from '#app/pages/placeholder_page.tsx'

export default function AnalyzeTabPage() {
  return <PlaceholderTab title="数据" />
}
