/*
 * Shows nothing but the placeholder page, under the title for cropping.
 */
import { PlaceholderPage } from '#app/pages/placeholder_page.tsx'

export default function CropWidget() {
  return <PlaceholderPage title="裁剪" />
}
