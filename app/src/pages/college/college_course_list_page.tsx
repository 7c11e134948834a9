import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function CollegeCourseListPage() {
  return <PlaceholderPage title="课程列表" />
}
