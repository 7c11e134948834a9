/** A ring that shows how much is done. */

import styles from '#app/components/standard/standard_progress_widget.module.css'

interface PMProgressWidgetProps {
  /** From 0 to 1. */
  percent: number
  /** The colour of the thin full ring below the progress. */
  backColor: string
  progressColor: string
  radius: number
  lineWidth: number
  /** Lets the ring grow from empty to each new value. Downloads report too often for that. */
  growsFromEmpty?: boolean
}

export function PMProgressWidget(props: PMProgressWidgetProps) {
  const { percent, backColor, progressColor, radius, lineWidth, growsFromEmpty = false } = props
  const done = Math.min(1, Math.max(0, percent)) * 100
  const middle = radius - lineWidth / 2
  return (
    <svg
      className={styles.ring}
      width={radius * 2}
      height={radius * 2}
      viewBox={`${-radius} ${-radius} ${radius * 2} ${radius * 2}`}
      role="progressbar"
      aria-valuenow={Math.round(done)}
      strokeWidth={lineWidth}
    >
      <circle r={middle} stroke={backColor} strokeOpacity={0.4} />
      <circle
        // A new element for each value, so that the animation starts from zero.
        key={growsFromEmpty ? done : undefined}
        className={growsFromEmpty ? styles.growing : undefined}
        r={middle}
        stroke={progressColor}
        pathLength="100"
        strokeDasharray={`${done} 100`}
      />
    </svg>
  )
}
