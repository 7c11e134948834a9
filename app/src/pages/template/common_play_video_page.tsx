import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function CommonPlayVideoPage() {
  return <PlaceholderPage title="视频播放" />
}
