import type { CSSProperties } from 'react'

export interface Place {
  /** Seconds of user time, from where the box around it begins. */
  readonly start: number
  readonly duration: number
  /** Pixels that are left free at either end. */
  readonly gapBefore?: number
  readonly gapAfter?: number
}

/** Clips share the gap between them. */
export const gapsOfClip = (index: number, count: number) => ({
  gapBefore: index === 0 ? 0 : 2.5,
  gapAfter: index === count - 1 ? 0 : 2.5,
})

/**
 * What an element does while an edge is being dragged: get longer, go the same way, or go the other.
 * `--moved` tells how far.
 */
export type DragRole = 'grows' | 'follows' | 'moves' | undefined

const shifts = new Map<DragRole, string>([
  ['follows', 'var(--moved)'],
  ['moves', 'calc(-1 * var(--moved))'],
])

/**
 * The properties that put an element where its time is. The box around it is as wide as 100 seconds:
 * when the scale changes, its width does, and the browser has no style to work out anew.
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
