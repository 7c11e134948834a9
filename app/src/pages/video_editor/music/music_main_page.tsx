import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function MusicMainPage() {
  return <PlaceholderPage title="音乐库" />
}
