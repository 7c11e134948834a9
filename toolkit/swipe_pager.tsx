/**
 * Pages side by side that a finger or the mouse drags along, for cards, banners and samples. Nothing
 * renders while they move, but for the pages that come near. Lists under titles are
 * `PMTabBarController`, or `PageScroller` where a header scrolls away above them.
 */

import { memo, type ReactNode, useLayoutEffect, useRef } from 'react'
import { useGestures } from '#toolkit/gestures.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { indexInLoop, type Pager } from '#toolkit/pager.ts'
import styles from '#toolkit/swipe_pager.module.css'

interface SwipePagerProps {
  /** Belongs to the owner, who moves it and listens to it. */
  pager: Pager
  count: number
  /** Draws the page with this index. */
  children: (index: number) => ReactNode
  /** In pixels. The pages beside a narrower one are seen, too. */
  pageWidth?: number
  /** The first page follows the last one. */
  loop?: boolean
  /** How many pages exist on either side of the shown one; all do where nothing is said. */
  neighbours?: number
}

export function SwipePager(props: SwipePagerProps) {
  const { pager, count, children, pageWidth, loop = false } = props
  // In a loop each page has its place anew.
  const { neighbours = loop ? 1 : count } = props
  const track = useRef<HTMLDivElement>(null)
  const width = useRef(1)
  const shown = useNotifier(pager.page)

  useLayoutEffect(() => pager.fit(count, loop), [pager, count, loop])

  useLayoutEffect(() => {
    const follow = (place: number) => {
      if (track.current) track.current.style.translate = `${-100 * place}%`
    }
    follow(pager.position.value)
    return pager.position.listen(follow)
  }, [pager])

  const drag = useGestures({
    pan: {
      axis: 'x',
      onStart: () => {
        width.current = track.current?.clientWidth || 1
        pager.grab()
      },
      onMove: ({ dx }) => pager.drag(-dx / width.current),
      onEnd: ({ velocityX }) => pager.release(velocityX),
    },
  })

  const middle = Math.round(pager.position.value)
  const isEndless = loop && count > 1
  const first = isEndless ? middle - neighbours : Math.max(0, middle - neighbours)
  const last = isEndless ? middle + neighbours : Math.min(count - 1, middle + neighbours)
  const places = Array.from({ length: Math.max(0, last - first + 1) }, (_, side) => first + side)
  return (
    <div ref={drag} className={styles.pager}>
      <div ref={track} className={styles.track} style={{ width: pageWidth }}>
        {places.map((place) => {
          const index = isEndless ? indexInLoop(place, count) : place
          return (
            <div
              key={place}
              className={styles.page}
              style={{ left: `${100 * place}%` }}
              inert={index !== shown}
            >
              <Page draw={children} index={index} />
            </div>
          )
        })}
      </div>
    </div>
  )
}

/** Not drawn again when its neighbours change. */
const Page = memo(({ draw, index }: { draw: (index: number) => ReactNode; index: number }) =>
  draw(index),
)
