import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function VideoEditorCoverAddPage() {
  return <PlaceholderPage title="封面标题" />
}
