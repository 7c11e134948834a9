/**
 * A carousel, for cards, banners and samples: a finger or the mouse drags its pages along, and the
 * wheel, the arrow keys and a tap on the page beside the shown one lead on. Nothing renders while
 * they move, but for the pages that come near. Lists under titles are `PMTabBarController`, or
 * `PageScroller` where a header scrolls away above them.
 */

import { type KeyboardEvent, memo, type ReactNode, useLayoutEffect, useRef } from 'react'
import { useGestures } from '#toolkit/gestures.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { indexInLoop, type Pager } from '#toolkit/pager.ts'
import styles from '#toolkit/swipe_pager.module.css'
import { watchWheel } from '#toolkit/wheel_turns.ts'

interface SwipePagerProps {
  /** Made by the owner, who moves it and listens to it. */
  pager: Pager
  count: number
  /** Draws the page with this index. */
  children: (index: number) => ReactNode
  /** In pixels. The pages beside a narrower one are seen, too. */
  pageWidth?: number
  /** The first page follows the last one. */
  loop?: boolean
  /** Whether the pager has the focus, and with it the arrow keys, from the start. */
  takesFocus?: boolean
  /**
   * How many pages are rendered on either side of the shown one; all of them by default, and in a
   * loop.
   */
  neighbours?: number
}

export function SwipePager(props: SwipePagerProps) {
  const { pager, count, children, pageWidth, loop = false, takesFocus = false } = props
  const { neighbours = count } = props
  const track = useRef<HTMLDivElement>(null)
  const width = useRef(1)
  const shown = useNotifier(pager.page)

  useLayoutEffect(() => pager.fit(count, loop), [pager, count, loop])

  useLayoutEffect(() => {
    const onPosition = (place: number) => {
      if (track.current) track.current.style.translate = `${-100 * place}%`
    }
    onPosition(pager.position.value)
    return pager.position.listen(onPosition)
  }, [pager])

  useLayoutEffect(() => {
    if (takesFocus) track.current?.focus({ preventScroll: true })
  }, [takesFocus])

  // The page before cannot have the focus any more.
  // biome-ignore lint/correctness/useExhaustiveDependencies: with every page that comes to the middle
  useLayoutEffect(() => {
    const { current: pages } = track
    if (pages?.contains(document.activeElement)) pages.focus({ preventScroll: true })
  }, [shown])

  useLayoutEffect(() => {
    const pages = track.current?.parentElement
    if (!pages) return
    const isNewTurn = watchWheel()
    const roll = (event: WheelEvent) => {
      const { ctrlKey, deltaX, deltaY, target } = event
      const isSideways = Math.abs(deltaX) > Math.abs(deltaY)
      if (ctrlKey || (!isSideways && isInScroller(target as Element))) return
      event.preventDefault()
      if (isNewTurn(event)) pager.turn(Math.sign(isSideways ? deltaX : deltaY))
    }
    pages.addEventListener('wheel', roll, { passive: false })
    return () => pages.removeEventListener('wheel', roll)
  }, [pager])

  const onKeyDown = (event: KeyboardEvent) => {
    const step = { ArrowLeft: -1, ArrowRight: 1 }[event.key]
    if (!step || event.defaultPrevented) return
    event.preventDefault()
    pager.turn(step)
  }

  const attachGestures = useGestures({
    onTap: ({ clientX }) => {
      const { left = 0, width: pageWidth = 1 } = track.current?.getBoundingClientRect() ?? {}
      const way = Math.floor((clientX - left) / pageWidth) - Math.round(pager.position.value)
      if (way !== 0) pager.turn(Math.sign(way))
    },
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
  // A loop keeps the elements of its pages, with all that they have loaded, and moves them from one
  // end to the other. Of two pages each lies on both sides of the other, and so has two elements.
  const ring = count === 2 ? 4 : count
  const first = isEndless ? middle - Math.floor((ring - 1) / 2) : Math.max(0, middle - neighbours)
  const last = isEndless ? first + ring - 1 : Math.min(count - 1, middle + neighbours)
  const places = Array.from({ length: Math.max(0, last - first + 1) }, (_, side) => first + side)
  return (
    <div ref={attachGestures} className={styles.pager}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it turns its pages, which hold the controls */}
      <div
        ref={track}
        className={styles.track}
        style={{ width: pageWidth }}
        tabIndex={-1}
        onKeyDown={onKeyDown}
      >
        {places.map((place) => {
          const index = isEndless ? indexInLoop(place, count) : place
          return (
            <div
              key={isEndless ? indexInLoop(place, ring) : place}
              className={styles.page}
              style={{ left: `${100 * place}%` }}
              inert={isEndless ? place !== middle : place !== shown}
            >
              <Page draw={children} index={index} />
            </div>
          )
        })}
      </div>
    </div>
  )
}

/** Whether the wheel scrolls something up and down there, within the pages or around them. */
function isInScroller(place: Element): boolean {
  for (let element: Element | null = place; element; element = element.parentElement) {
    const canScroll = element.scrollHeight > element.clientHeight
    if (canScroll && /auto|scroll/.test(getComputedStyle(element).overflowY)) return true
  }
  return false
}

/** Not drawn again when its neighbours change. */
const Page = memo(({ draw, index }: { draw: (index: number) => ReactNode; index: number }) =>
  draw(index),
)
