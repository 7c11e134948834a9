/** Tabs that name the sections of one long page, and follow its scrolling. */

import { QTabBar } from '#app/components/standard/qtab_bar.tsx'
import styles from '#app/widgets/tab_scrollbar.module.css'
import { type Notifier, useNotifier } from '#toolkit/notifier.ts'

interface TabScrollBarProps {
  titles: readonly string[]
  /** The page writes here which section it shows while the user scrolls it. */
  section: Notifier<number>
  /** Asks the page to go to a section; `section` still names the one before. */
  onTap: (section: number) => void
}

export function TabScrollBar({ titles, section, onTap }: TabScrollBarProps) {
  const tap = (tapped: number) => {
    onTap(tapped)
    section.value = tapped
  }
  const index = useNotifier(section)
  return <QTabBar className={styles.bar} onTap={tap} titles={titles} index={index} />
}
