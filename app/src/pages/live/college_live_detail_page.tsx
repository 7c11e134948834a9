import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function CollegeLiveDetailPage() {
  return <PlaceholderPage title="直播详情" />
}
