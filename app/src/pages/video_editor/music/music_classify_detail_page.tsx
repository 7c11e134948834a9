import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function MusicClassifyDetailPage() {
  return <PlaceholderPage title="音乐分类" />
}
