/** Every component of the app's kit in its states: a page for each file in "sections". */

import type { ComponentType } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import styles from '#app/debug/gallery/gallery.module.css'
import type { Navigator } from '#toolkit/navigator/navigator.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const sections = import.meta.glob<ComponentType>('./sections/*.tsx', {
  eager: true,
  import: 'default',
})

const nameOf = (file: string) => file.slice('./sections/'.length, -'.tsx'.length)

export function openGallery(navigator: Navigator): void {
  unawaited(navigator.push({ name: 'gallery', view: <Gallery {...{ navigator }} /> }), 'gallery')
}

export function openSection(navigator: Navigator, name: string): void {
  const Section = sections[`./sections/${name}.tsx`]
  if (!Section) return
  const view = (
    <PMNavigationWidget title={name} showBottomLine>
      <div className={styles.section}>
        <Section />
      </div>
    </PMNavigationWidget>
  )
  unawaited(navigator.push({ name, view }), name)
}

function Gallery({ navigator }: { navigator: Navigator }) {
  return (
    <PMNavigationWidget title="UI规范">
      <nav className={styles.menu}>
        {Object.keys(sections)
          .map(nameOf)
          .map((name) => (
            <PMActionButton
              key={name}
              height={44}
              title={name}
              colorStyle="White"
              onPressed={() => openSection(navigator, name)}
            />
          ))}
      </nav>
    </PMNavigationWidget>
  )
}
