import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function LoginPage() {
  return <PlaceholderPage title="登录" />
}
