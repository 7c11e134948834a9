/** Tabs that name the sections of one long page, and follow its scrolling. */

import { useLayoutEffect, useRef } from 'react'
import { QTabBar } from '#app/components/standard/qtab_bar.tsx'
import styles from '#app/widgets/tab_scrollbar.module.css'
import { type Notifier, useNotifier } from '#toolkit/notifier.ts'

/** Milliseconds after a tap in which the page may still be scrolling to the section. */
const jumpTime = 100

interface TabScrollBarProps {
  titles: readonly string[]
  /** The current section, which the page updates while the user scrolls. */
  section: Notifier<number>
  /** Scrolls the page to a section; `section` still names the previous one. */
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
      // Reset, not only ignored: otherwise the same section could not be reported later.
      if (performance.now() - time < jumpTime) section.value = tab
    })
  }, [section])
  const index = useNotifier(section)
  return <QTabBar className={styles.bar} onTap={tap} titles={titles} index={index} />
}
