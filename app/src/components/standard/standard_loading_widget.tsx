/** The standard spinner, alone or in the middle of a page that is loading. */

import styles from '#app/components/standard/standard_loading_widget.module.css'

interface PMLoadingWidgetProps {
  color: string
  strokeWidth?: number
  size?: number
}

export function PMLoadingWidget({ color, strokeWidth = 4, size = 36 }: PMLoadingWidgetProps) {
  return (
    <svg
      className={styles.spinner}
      viewBox="-18 -18 36 36"
      role="progressbar"
      aria-label="加载中"
      style={{ color, strokeWidth, width: size, height: size }}
    >
      <circle r={18 - strokeWidth / 2} pathLength="100" />
    </svg>
  )
}

export const PMPageLoading = ({ color = '#222' }) => (
  <div className={styles.page}>
    <PMLoadingWidget color={color} />
  </div>
)
