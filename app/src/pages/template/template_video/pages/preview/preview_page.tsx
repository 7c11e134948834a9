import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function PreviewPage() {
  return <PlaceholderPage title="模板预览" />
}
