import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function CreationPage() {
  return <PlaceholderPage title="模板视频" />
}
