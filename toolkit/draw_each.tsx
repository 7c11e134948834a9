import { Fragment, type ReactNode } from 'react'

/**
 * Draws a list that comes from a server. Its entries are known by their places alone: one may be
 * named twice, and React leaves old views of a repeated key behind.
 */
export const drawEach = <T,>(
  items: readonly T[] | null | undefined,
  draw: (item: T, index: number) => ReactNode,
): ReactNode =>
  items?.map((item, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the place is what an entry is known by
    <Fragment key={index}>{draw(item, index)}</Fragment>
  ))
