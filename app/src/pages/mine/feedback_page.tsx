import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function FeedbackPage() {
  return <PlaceholderPage title="意见反馈" />
}
