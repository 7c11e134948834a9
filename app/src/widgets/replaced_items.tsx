/** Items in whose place others have been asked for: they stay in sight until those come, dimmed. */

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
    // The new ones take no tap that was meant for the old ones.
    return () => ignoreTaps(items)
  }, [isOutdated])
  return (
    <div ref={view} className={styles.items} data-outdated={isOutdated || undefined}>
      {children}
    </div>
  )
}
