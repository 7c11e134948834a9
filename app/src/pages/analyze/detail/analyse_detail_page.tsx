import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function AnalyseDetailPage() {
  return <PlaceholderPage title="素材详情" />
}
