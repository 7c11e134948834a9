import type { CSSProperties } from 'react'

export interface Place {
  /** In seconds of user time, from the start of the containing box. */
  readonly start: number
  readonly duration: number
  /** The free space at either end, in pixels. */
  readonly gapBefore?: number
  readonly gapAfter?: number
}

/** Each of two neighbouring clips leaves half of the gap free. */
export const gapsOfClip = (index: number, count: number) => ({
  gapBefore: index === 0 ? 0 : 2.5,
  gapAfter: index === count - 1 ? 0 : 2.5,
})

/**
 * What an element does while an edge is being dragged: resize with it, move with it, or move
 * against it. `--moved` is the distance.
 */
export type DragRole = 'grows' | 'follows' | 'moves' | undefined

const shifts = new Map<DragRole, string>([
  ['follows', 'var(--moved)'],
  ['moves', 'calc(-1 * var(--moved))'],
])

/**
 * The styles that place an element by its time. The box around it is as wide as 100 seconds, so
 * that percentages are seconds: when the zoom changes, only its width does, and the browser has no
 * other style to recalculate.
 */
export const placed = (
  { start, duration, gapBefore = 0, gapAfter = 0 }: Place,
  { className, drag }: { readonly className?: string | undefined; readonly drag?: DragRole } = {},
) => ({
  className,
  'data-drag': drag,
  style: {
    position: 'absolute',
    top: 0,
    left: `calc(${start}% + ${gapBefore}px)`,
    width: `max(0px, ${duration}% - ${gapBefore + gapAfter}px${drag === 'grows' ? ' + var(--moved)' : ''})`,
    translate: shifts.get(drag),
  } satisfies CSSProperties,
})
