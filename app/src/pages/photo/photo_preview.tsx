import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function PhotoPreview() {
  return <PlaceholderPage title="素材预览" />
}
