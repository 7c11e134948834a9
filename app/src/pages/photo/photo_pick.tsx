import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function PhotoPick() {
  return <PlaceholderPage title="选择素材" />
}
