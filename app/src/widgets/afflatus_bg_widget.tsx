/** A scrim: dims the lower part of the screen while a panel is open above it. */

import styles from '#app/widgets/afflatus_bg_widget.module.css'

interface AfflatusBgWidgetProps {
  /** The height of the dimmed part; 0 for none. */
  height: number
  onTap: () => void
}

export function AfflatusBgWidget({ height, onTap }: AfflatusBgWidgetProps) {
  if (height === 0) return null
  return (
    <button
      type="button"
      className={styles.shade}
      style={{ height }}
      aria-label="关闭"
      onClick={() => onTap()}
    />
  )
}
