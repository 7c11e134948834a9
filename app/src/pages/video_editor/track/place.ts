import type { CSSProperties } from 'react'
import styles from '#app/pages/video_editor/track/place.module.css'

interface Place {
  /** Seconds of user time, from the start of what lies around it. */
  readonly start: number
  readonly duration: number
  /** Pixels that are left free at either end. */
  readonly gapBefore?: number
  readonly gapAfter?: number
}

/** What an element does while an edge is being dragged. */
export type DragRole = 'grows' | 'follows' | 'moves' | undefined

/** The properties that put an element of the timeline where its time is. */
export const placed = (
  { start, duration, gapBefore = 0, gapAfter = 0 }: Place,
  drag?: DragRole,
) => ({
  className: styles.placed,
  style: {
    '--start': start,
    '--duration': duration,
    ...(gapBefore && { '--gap-before': `${gapBefore}px` }),
    ...(gapAfter && { '--gap-after': `${gapAfter}px` }),
  } as CSSProperties,
  'data-drag': drag,
})
