import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function WebPage() {
  return <PlaceholderPage title="网页" />
}
