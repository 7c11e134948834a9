import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function CoursePage() {
  return <PlaceholderPage title="创意研报" />
}
