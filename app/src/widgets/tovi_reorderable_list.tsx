/** A strip of items that the user puts in order, with a long press and a drag or with the keys. */

import {
  Children,
  type KeyboardEvent,
  type ReactElement,
  useLayoutEffect,
  useReducer,
  useRef,
} from 'react'
import styles from '#app/widgets/tovi_reorderable_list.module.css'
import { feedback } from '#packages/plumo_vibrate/index.ts'
import { useGestures } from '#toolkit/gestures.ts'
import { glide } from '#toolkit/motion.ts'

interface ToviReorderableListViewProps {
  /** The items. Each must keep its key when the order changes. */
  children: readonly ReactElement[]
  /**
   * `newIndex` counts the places before the move: one place to the right is `index + 2`, and the
   * end is the number of items.
   */
  onReorder: (oldIndex: number, newIndex: number) => void
  /** A class for the space around the row and between the items. */
  className?: string | undefined
}

export function ToviReorderableListView({
  children,
  onReorder,
  className = '',
}: ToviReorderableListViewProps) {
  const row = useRef<HTMLDivElement>(null)
  const drag = useRef<Drag | null>(null)
  const land = useRef<(() => void) | null>(null)
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  useLayoutEffect(() => {
    land.current?.()
    land.current = null
  })

  const move = (from: number, to: number) => {
    const items = itemsOf(row.current)
    const settle = glide(items)
    // Resets the drag's styles once the items are rendered in their new order, so that nothing
    // jumps.
    land.current = () => {
      row.current?.removeAttribute('data-dragging')
      for (const item of items) item.removeAttribute('style')
      settle()
    }
    if (to !== from) onReorder(from, to > from ? to + 1 : to)
    redraw()
  }

  const hold = useGestures({
    longPress: {
      onStart: ({ clientX }) => {
        drag.current = row.current && lift(row.current, clientX)
        if (drag.current) feedback('selection')
      },
      onMove: ({ clientX }) => drag.current?.moveTo(clientX),
      onEnd: ({ isCancelled }) => {
        const { from, to } = drag.current?.drop() ?? {}
        drag.current = null
        if (from !== undefined && to !== undefined) move(from, isCancelled ? from : to)
      },
    },
  })

  const last = children.length - 1
  const onKeyDown = (event: KeyboardEvent, index: number) => {
    const keys: Record<string, number> = {
      ArrowLeft: Math.max(0, index - 1),
      ArrowRight: Math.min(index + 1, last),
      Home: 0,
      End: last,
    }
    const to = keys[event.key]
    if (to === undefined) return
    event.preventDefault()
    move(index, to)
  }
  return (
    <div ref={hold} className={styles.strip}>
      <div ref={row} className={`${styles.row} ${className}`}>
        {Children.map(children, (item, index) => (
          <button
            type="button"
            aria-keyshortcuts="ArrowLeft ArrowRight Home End"
            onKeyDown={(event) => onKeyDown(event, index)}
          >
            {item}
          </button>
        ))}
      </div>
    </div>
  )
}

const itemsOf = (row: HTMLElement | null) => [...(row?.children ?? [])] as HTMLElement[]

type Drag = NonNullable<ReturnType<typeof lift>>

/** Within this distance from its ends the strip scrolls. */
const edge = 40

/** Moves the item with the finger, and opens the gap where it would land. */
function lift(row: HTMLElement, startX: number) {
  const strip = row.parentElement as HTMLElement
  const items = itemsOf(row)
  const from = items.findIndex((item) => {
    const { left, right } = item.getBoundingClientRect()
    return left <= startX && startX < right
  })
  const item = items[from]
  if (!item) return null
  const places = items.map(({ offsetLeft, offsetWidth }) => offsetLeft + offsetWidth / 2)
  const { left, right } = strip.getBoundingClientRect()
  const startScroll = strip.scrollLeft
  const farthest = strip.scrollWidth - strip.clientWidth
  let scroll = startScroll
  let x = startX
  let to = from
  let time = performance.now()
  let frame = 0

  const placeOf = (index: number) => places[Math.max(0, Math.min(index, places.length - 1))] ?? 0
  const makeWay = (index: number) => {
    if (from < index && index <= to) return index - 1
    if (to <= index && index < from) return index + 1
    return index
  }
  const draw = (now: number) => {
    const pull = x < startX ? Math.min(0, x - left - edge) : Math.max(0, x - right + edge)
    scroll = Math.max(0, Math.min(scroll + (pull * (now - time)) / 80, farthest))
    if (pull) strip.scrollLeft = scroll
    time = now

    const wanted = placeOf(from) + x - startX + scroll - startScroll
    const at = Math.max(placeOf(0), Math.min(wanted, placeOf(items.length)))
    const distances = places.map((place) => Math.abs(place - at))
    to = distances.indexOf(Math.min(...distances))
    items.forEach((other, index) => {
      const shift = other === item ? at - placeOf(from) : placeOf(makeWay(index)) - placeOf(index)
      other.style.translate = `${shift}px`
    })
    frame = requestAnimationFrame(draw)
  }
  row.dataset.dragging = ''
  item.style.zIndex = '1'
  item.style.transition = 'none'
  draw(time)

  return {
    moveTo(clientX: number) {
      x = clientX
    },
    drop() {
      cancelAnimationFrame(frame)
      return { from, to }
    },
  }
}
