/** A list with a scroll thumb that stays in sight and can be dragged. */

import {
  type ReactNode,
  type Ref,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import styles from '#app/widgets/custom_scroll_bar.module.css'
import { feedback } from '#packages/plumo_vibrate/index.ts'
import { useGestures } from '#toolkit/gestures.ts'
import { scrollSmoothly } from '#toolkit/smooth_scroll.ts'

interface CustomCupertinoScrollbarProps {
  children: ReactNode
  /** The scrolling element. */
  ref?: Ref<HTMLElement>
}

/** Fills the height of its parent. */
export function CustomCupertinoScrollbar({ children, ref }: CustomCupertinoScrollbarProps) {
  const list = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const thumb = useRef<HTMLDivElement>(null)
  const size = useRef(thumbSize(0, 0))
  const grip = useRef({ y: 0, scrollTop: 0 })
  const [isHeld, setHeld] = useState(false)
  const pointerType = useRef('')
  useImperativeHandle(ref, () => list.current as HTMLElement)

  const place = () => {
    if (!list.current || !thumb.current) return
    const { way, range } = size.current
    const passed = Math.max(0, Math.min(list.current.scrollTop / range, 1))
    thumb.current.style.top = `${margin + way * passed}px`
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: `place` reads only refs
  useLayoutEffect(() => {
    const resized = new ResizeObserver(() => {
      if (!list.current || !content.current || !thumb.current) return
      size.current = thumbSize(list.current.clientHeight, content.current.offsetHeight)
      thumb.current.hidden = size.current.range <= 0
      thumb.current.style.height = `${size.current.length}px`
      place()
    })
    if (list.current) resized.observe(list.current)
    if (content.current) resized.observe(content.current)
    return () => resized.disconnect()
  }, [])

  const hold = useGestures({
    longPress: {
      /** The delay before a press grabs the thumb. A finger that moves sooner scrolls the list. */
      get after() {
        return pointerType.current === 'mouse' ? 0 : 100
      },
      onStart: ({ y }) => {
        grip.current = { y, scrollTop: list.current?.scrollTop ?? 0 }
        setHeld(true)
        feedback('medium')
      },
      onMove: ({ y }) => {
        const { range, way } = size.current
        const { y: start, scrollTop } = grip.current
        list.current?.scrollTo({ top: scrollTop + ((y - start) * range) / way })
      },
      onEnd: ({ velocityY }) => {
        setHeld(false)
        const { range, way } = size.current
        const isThrown = Math.abs(velocityY) >= 10
        if (isThrown) {
          const distance = (velocityY * throwTime * range) / way
          scrollSmoothly(list.current, { top: (list.current?.scrollTop ?? 0) + distance })
        } else if (list.current?.scrollTop !== grip.current.scrollTop) feedback('medium')
      },
    },
  })

  return (
    <div ref={list} className={styles.list} onScroll={place}>
      <div ref={hold} className={styles.rail}>
        <div
          ref={thumb}
          className={styles.thumb}
          data-held={isHeld || undefined}
          onPointerEnter={(event) => {
            pointerType.current = event.pointerType
          }}
        />
      </div>
      <div ref={content}>{children}</div>
    </div>
  )
}

const margin = 3
const shortest = 36
/** The inertia after the thumb has been let go, in seconds. */
const throwTime = 0.25

/** Maps the travel of the thumb to the scroll range of the list. */
function thumbSize(seen: number, all: number) {
  const room = seen - 2 * margin
  const length = Math.max(shortest, (room * seen) / all)
  return { length, way: room - length, range: all - seen }
}
