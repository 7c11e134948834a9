import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function MicroMovieInstructionPage() {
  return <PlaceholderPage title="一键大片" />
}
