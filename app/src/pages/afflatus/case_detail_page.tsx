import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function CaseDetailPage() {
  return <PlaceholderPage title="案例详情" />
}
