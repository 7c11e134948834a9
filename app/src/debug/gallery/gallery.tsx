/** Every component of the app's kit in its states: a page for each file in "sections". */

import type { ComponentType, ReactNode } from 'react'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import { Actions } from '#app/debug/gallery/actions.tsx'
import { Example } from '#app/debug/gallery/example.tsx'
import styles from '#app/debug/gallery/gallery.module.css'
import type { Navigator } from '#toolkit/navigator/navigator.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Eager import puts the sections into the bundle and makes them available at once, so the map
 * below is complete before any page opens. A new file in "sections" with a component as its
 * default export gets its page without being registered.
 */
const files = import.meta.glob<ComponentType>('./sections/*.tsx', {
  eager: true,
  import: 'default',
})
/**
 * The page's name is the file's name without folder and ending: './sections/dialogs.tsx' becomes
 * 'dialogs'. The same name is the button's title, the page's title and the text after "#".
 */
const sections = new Map(
  Object.entries(files).map(([file, Section]) => [
    file.slice('./sections/'.length, -'.tsx'.length),
    Section,
  ]),
)

/** Fulfils when it has been closed. */
export function openGallery(navigator: Navigator): Promise<unknown> {
  const names = [...sections.keys()]
  const actions = Object.fromEntries(
    names.map((name) => [name, () => openSection(navigator, name)]),
  )
  return openPage(
    navigator,
    'UI规范',
    <Example title="The components in their states">
      <Actions actions={actions} />
    </Example>,
  )
}

export function openSection(navigator: Navigator, name: string): void {
  // A name without a section opens nothing and raises no error. main.tsx relies on this: without a
  // "#" in the address it passes an empty name, and the gallery stays in front.
  const Section = sections.get(name)
  if (Section) unawaited(openPage(navigator, name, <Section />), `opening ${name}`)
}

function openPage(navigator: Navigator, title: string, content: ReactNode) {
  const view = (
    <PMNavigationWidget title={title} showBottomLine>
      <div className={styles.page}>{content}</div>
    </PMNavigationWidget>
  )
  // The title doubles as the page's name for the navigator.
  return navigator.push({ name: title, view })
}
