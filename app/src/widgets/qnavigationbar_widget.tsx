/**
 * For account, settings, web and course list pages: a white page with a way back and a title. Pages
 * with anything else in their bar, or with a dark look, take `PMNavigationWidget`.
 */

import type { ReactNode } from 'react'
import { useLeavePage } from '#app/components/standard/leave_page.ts'
import styles from '#app/widgets/qnavigationbar_widget.module.css'
import { useDarkTop } from '#toolkit/dark_top.ts'

interface QNavigationBarProps {
  title?: string
  backgroundColor?: string
  titleColor?: string
  /** For a dark bar. */
  whiteBackIcon?: boolean
  showBorder?: boolean
  borderColor?: string
  /** Called before the page closes; false keeps it open. */
  onBack?: () => boolean
  children: ReactNode
}

export function QNavigationBar({
  title = '',
  backgroundColor = '#fff',
  titleColor = '#222',
  whiteBackIcon = false,
  showBorder = false,
  borderColor = 'rgb(0 0 0 / 30%)',
  onBack,
  children,
}: QNavigationBarProps) {
  const leavePage = useLeavePage(onBack)
  useDarkTop(whiteBackIcon)
  const backIcon = whiteBackIcon ? 'nav_back_white.png' : 'universal_titlebar_back.webp'
  return (
    <div className={styles.page}>
      <header
        className={styles.bar}
        style={{
          background: backgroundColor,
          color: titleColor,
          borderColor: showBorder ? borderColor : 'transparent',
        }}
      >
        <button type="button" aria-label="返回" onClick={leavePage}>
          <img src={`assets/images/${backIcon}`} alt="" />
        </button>
        {title && <h1>{title}</h1>}
      </header>
      <div className={styles.content}>{children}</div>
    </div>
  )
}
