import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function MicroMovieUploadPage() {
  return <PlaceholderPage title="一键大片智能剪辑" />
}
