import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function SingleVideoFullScreenWrapper() {
  return <PlaceholderPage title="视频播放" />
}
