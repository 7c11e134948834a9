/** Keeps the old items of a list visible, but dimmed, until their replacements have loaded. */

import { type ReactNode, useLayoutEffect, useRef } from 'react'
import styles from '#app/widgets/replaced_items.module.css'
import { ignoreTaps } from '#toolkit/tap_guard.ts'

interface ReplacedItemsProps {
  isOutdated: boolean
  children: ReactNode
}

export function ReplacedItems({ isOutdated, children }: ReplacedItemsProps) {
  const view = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (!isOutdated) return
    const items = view.current
    // The new items must not get a tap that was meant for the old ones.
    return () => ignoreTaps(items)
  }, [isOutdated])
  return (
    <div ref={view} className={styles.items} data-outdated={isOutdated || undefined}>
      {children}
    </div>
  )
}
