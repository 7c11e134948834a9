import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function PrefessionPreference() {
  return <PlaceholderPage title="行业设置" />
}
