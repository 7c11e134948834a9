import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function SettingPage() {
  return <PlaceholderPage title="设置" />
}
