import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function CommonPhotoPick() {
  return <PlaceholderPage title="选择素材" />
}
