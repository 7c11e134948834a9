/** The further pages of the gallery, one for each file in "sections". */

import type { ComponentType } from 'react'
import { DemoButton } from '#app/pages/ui_gallery/demo_button.tsx'
import { GalleryPage, openPage } from '#app/pages/ui_gallery/gallery_page.tsx'

/**
 * Vite expands the pattern at build time, and `eager` loads every match together with this module.
 * A new section therefore needs only a file whose default export is a component that works without
 * props.
 */
const files = import.meta.glob<ComponentType>('./sections/*.tsx', {
  eager: true,
  import: 'default',
})
/**
 * './sections/lists.tsx' becomes the key 'lists', which also serves as the page's title.
 */
const sections = new Map(
  Object.entries(files).map(([file, Section]) => [
    file.slice('./sections/'.length, -'.tsx'.length),
    Section,
  ]),
)

export const Sections = () => (
  <GalleryPage title="更多组件">
    {[...sections.keys()].map((name) => (
      <DemoButton key={name} title={name} onPressed={() => openSection(name)} />
    ))}
  </GalleryPage>
)

export function openSection(name: string): void {
  const Section = sections.get(name)
  // An unknown name is ignored, as is the empty one that main.tsx passes when the address has no
  // hash.
  if (!Section) return
  openPage(
    name,
    <GalleryPage title={name} showBottomLine>
      <Section />
    </GalleryPage>,
  )
}
