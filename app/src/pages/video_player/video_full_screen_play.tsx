import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function VideoFullScreenPlay() {
  return <PlaceholderPage title="视频播放" />
}
