/**
 * The player of a lesson above its tabs. In full screen it covers the tabs, which keep their state.
 */

import type { ReactNode } from 'react'
import styles from '#app/pages/college/lesson_layout.module.css'
import { useDarkTop } from '#toolkit/dark_top.ts'

interface LessonLayoutProps {
  isFullScreen: boolean
  player: ReactNode
  /** The tabs. */
  children: ReactNode
}

export function LessonLayout({ isFullScreen, player, children }: LessonLayoutProps) {
  useDarkTop()
  return (
    <div className={styles.page} data-full-screen={isFullScreen || undefined}>
      <div className={styles.content}>
        <div className={styles.tabs} inert={isFullScreen}>
          {children}
        </div>
        <div className={styles.player}>{player}</div>
      </div>
    </div>
  )
}
