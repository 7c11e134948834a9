import styles from '#app/pages/video_editor/export/rect_progress_widget.module.css'

/** A progress line around the picture behind it, from its upper left corner. */
export function RectProgress({ value }: { readonly value: number }) {
  return (
    <svg className={styles.border} aria-hidden="true">
      <rect pathLength={1} style={{ strokeDasharray: `${value} 2` }} />
    </svg>
  )
}
