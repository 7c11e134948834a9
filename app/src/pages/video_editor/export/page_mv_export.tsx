import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function ExportPage() {
  return <PlaceholderPage title="导出视频" />
}
