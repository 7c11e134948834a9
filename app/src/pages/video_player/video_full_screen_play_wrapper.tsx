import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function VideoFullScreenPlayWrapper() {
  return <PlaceholderPage title="视频播放" />
}
