import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function LiveCourseListPage() {
  return <PlaceholderPage title="直播课堂" />
}
