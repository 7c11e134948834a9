import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function UserInfoPage() {
  return <PlaceholderPage title="个人中心" />
}
