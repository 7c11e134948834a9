import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function VideoEditorCoverPage() {
  return <PlaceholderPage title="封面" />
}
