/** What the phone itself tells the user, one card below the other, in front of the app. */

import { type ReactNode, useLayoutEffect, useRef } from 'react'
import styles from '#host/page/notices.module.css'
import { ignoreTaps } from '#toolkit/tap_guard.ts'

export const Notices = ({ children }: { children: ReactNode }) => (
  <div className={styles.notices}>{children}</div>
)

interface NoticeProps {
  readonly children: ReactNode
  /** Closes the notice; null while the user cannot close it. */
  readonly onRead: (() => void) | null
}

export function Notice({ children, onRead }: NoticeProps) {
  const notice = useRef<HTMLDivElement>(null)

  // A notice that comes or goes moves the others.
  useLayoutEffect(() => {
    const notices = notice.current?.parentElement ?? null
    ignoreTaps(notices)
    return () => ignoreTaps(notices)
  }, [])

  return (
    <div ref={notice} className={styles.notice} role="status">
      {children}
      {onRead && (
        <button type="button" onClick={onRead}>
          知道了
        </button>
      )}
    </div>
  )
}
