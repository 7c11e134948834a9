/** Tabs that name the sections of one long page, and follow its scrolling. */

import { useLayoutEffect, useRef } from 'react'
import { QTabBar } from '#app/components/standard/qtab_bar.tsx'
import styles from '#app/widgets/tab_scrollbar.module.css'
import { type Notifier, useNotifier } from '#toolkit/notifier.ts'

/** Milliseconds after a tap in which the page is still on its way to the section. */
const jumpTime = 100

interface TabScrollBarProps {
  titles: readonly string[]
  /** The page writes here which section it shows while the user scrolls it. */
  section: Notifier<number>
  /** Asks the page to go to a section; `section` still names the one before. */
  onTap: (section: number) => void
}

export function TabScrollBar({ titles, section, onTap }: TabScrollBarProps) {
  const lastTap = useRef({ tab: 0, time: Number.NEGATIVE_INFINITY })
  const tap = (tab: number) => {
    onTap(tab)
    lastTap.current = { tab, time: performance.now() }
    section.value = tab
  }
  useLayoutEffect(() => {
    return section.listen(() => {
      const { tab, time } = lastTap.current
      // Taken back, not only ignored: else the same section could not be reported later.
      if (performance.now() - time < jumpTime) section.value = tab
    })
  }, [section])
  const index = useNotifier(section)
  return <QTabBar className={styles.bar} onTap={tap} titles={titles} index={index} />
}
