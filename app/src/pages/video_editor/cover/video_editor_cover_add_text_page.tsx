import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function VideoEditorCoverAddTextPage() {
  return <PlaceholderPage title="输入标题" />
}
