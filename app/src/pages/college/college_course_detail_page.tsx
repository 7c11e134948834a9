import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function CollegeCourseDetailPage() {
  return <PlaceholderPage title="课程详情" />
}
