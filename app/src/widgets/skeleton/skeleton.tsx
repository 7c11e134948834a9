/** Placeholders for content that is loading. */

import type { ComponentProps, ReactNode } from 'react'
import styles from '#app/widgets/skeleton/skeleton.module.css'

interface SkeletonDecorationProps extends ComponentProps<'div'> {
  isDark?: boolean
}

/** A block for a picture or a line of text. */
export function SkeletonDecoration({ isDark, className = '', ...others }: SkeletonDecorationProps) {
  return (
    <div className={`${styles.block} ${className}`} data-dark={isDark || undefined} {...others} />
  )
}

const rows = Array.from({ length: 8 }, (_, row) => row)

/** Repeats its child eight times, as far as there is room, with a highlight that moves over all. */
export function SkeletonList({ children }: { children: ReactNode }) {
  return (
    <div className={styles.list} role="progressbar" aria-label="加载中">
      {rows.map((row) => (
        <div key={row}>{children}</div>
      ))}
      <div className={styles.light} />
    </div>
  )
}
