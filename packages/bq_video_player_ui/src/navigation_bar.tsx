/*
 * Draws a back button and a title; the full-screen state and the meaning of going back both come
 * from the caller, so the bar keeps no state itself.
 */
import styles from '#packages/bq_video_player_ui/src/navigation_bar.module.css'

interface NavigationBarProps {
  title: string | undefined
  isFullScreen: boolean
  onBack: () => void
}

/** The bar over the upper end of a film. */
export function NavigationBar({ title, isFullScreen, onBack }: NavigationBarProps) {
  return (
    <header className={styles.bar} data-full-screen={isFullScreen || undefined}>
      <button type="button" aria-label="返回" onClick={onBack}>
        <img src="assets/images/player_images/player_navi_back@3x.png" alt="" />
      </button>
      <h1>{title}</h1>
    </header>
  )
}
