import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function PMMvEditTextPage() {
  return <PlaceholderPage title="编辑文字" />
}
