/** The phone's home screen, while the app is in the background or closed. */

import type { Presence } from '#host/page/app_lifecycle.ts'
import styles from '#host/page/home_screen.module.css'

/**
 * `satisfies` demands a text for each presence except the two excluded ones, yet keeps the exact
 * keys, from which `HomeScreenProps` takes its type. A new presence does not compile until it has
 * a text here or is excluded.
 */
const texts = {
  hidden: { title: '应用在后台', action: '回到应用' },
  left: { title: '应用已退出', action: '重新打开' },
  lost: { title: '应用已退出', action: '重新打开' },
  failed: { title: '应用没有启动成功', action: '再试一次' },
} satisfies Record<Exclude<Presence, 'shown' | 'settings'>, unknown>

interface HomeScreenProps {
  readonly presence: keyof typeof texts
  onReturn(): void
}

export function HomeScreen({ presence, onReturn }: HomeScreenProps) {
  const { title, action } = texts[presence]
  // Only these two states go back through `onReturn`. After "lost" or "failed" the button reloads
  // the page, which runs the whole start again.
  const isAlive = presence === 'hidden' || presence === 'left'
  return (
    <div className={styles.home}>
      <p>{title}</p>
      <button type="button" onClick={isAlive ? onReturn : () => location.reload()}>
        {action}
      </button>
    </div>
  )
}
