import { PlaceholderTab } from '#app/pages/placeholder_page.tsx'

export default function AfflatusPage() {
  return <PlaceholderTab title="灵感" />
}
