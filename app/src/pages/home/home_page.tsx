import { PlaceholderTab } from '#app/pages/placeholder_page.tsx'

export default function HomePage() {
  return <PlaceholderTab title="首页" />
}
