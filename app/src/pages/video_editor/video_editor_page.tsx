import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function VideoEditorPage() {
  return <PlaceholderPage title="视频编辑" />
}
