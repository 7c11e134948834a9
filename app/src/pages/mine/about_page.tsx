import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function AboutPage() {
  return <PlaceholderPage title="关于我们" />
}
