import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function PreviewEditTextPage() {
  return <PlaceholderPage title="修改文字" />
}
