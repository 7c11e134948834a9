/** A scrim behind a panel: dims its parent and takes the taps there. */

import styles from '#app/widgets/shadow_bg_widget.module.css'

interface ShadowBgWidgetProps {
  isShown: boolean
  onTap: () => void
}

export function ShadowBgWidget({ isShown, onTap }: ShadowBgWidgetProps) {
  return (
    <button
      type="button"
      className={styles.shadow}
      data-shown={isShown || undefined}
      aria-label="关闭"
      onClick={onTap}
    />
  )
}
