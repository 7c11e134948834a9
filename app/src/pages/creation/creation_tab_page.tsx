import { PlaceholderTab } from '#app/pages/placeholder_page.tsx'

export default function CreationTabPage() {
  return <PlaceholderTab title="创作" />
}
