import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function MultiUserPage() {
  return <PlaceholderPage title="请选择登录的账号" />
}
