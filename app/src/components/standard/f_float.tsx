/**
 * A popover (bubble) that a tap opens beside the view to which it is anchored. It lies over the
 * whole page, follows its view, and closes with it.
 */

import {
  type CSSProperties,
  type ReactNode,
  type RefCallback,
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { createPortal } from 'react-dom'
import styles from '#app/components/standard/f_float.module.css'
import { appear, disappear } from '#toolkit/motion.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { type Notifier, useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** First the side of the view on which the bubble lies, then where the two line up. */
export type FFloatAlignment =
  | `${'top' | 'bottom'}${'Left' | 'Center' | 'Right'}`
  | `${'left' | 'right'}${'Top' | 'Center' | 'Bottom'}`

export interface FFloatTriangle {
  readonly width: number
  readonly height: number
  /** Its place along the side of the bubble that faces the view. */
  readonly alignment: 'start' | 'center' | 'end'
  /** How far it is moved from there. */
  readonly offset?: number
}

interface BubbleLook {
  alignment: FFloatAlignment
  color?: string
  corner?: number
  padding?: number
  triangle?: FFloatTriangle | undefined
  /** How far the bubble is moved from its place. */
  offset?: { readonly x: number; readonly y: number }
  /** Whether the next touch beside the bubble closes it, and does nothing else. */
  canTouchOutside?: boolean
}

interface FFloatProps extends BubbleLook {
  /** Whether the bubble is open. It follows every change of the value. */
  isShow: Notifier<boolean>
  /** Milliseconds after which the bubble closes by itself. */
  autoDismissDuration?: number | undefined
  content: ReactNode
  /** The view that opens it. */
  children: ReactNode
  className?: string | undefined
}

export function FFloat({
  isShow,
  autoDismissDuration,
  content,
  children,
  className,
  ...look
}: FFloatProps) {
  const anchor = useRef<HTMLButtonElement>(null)
  const { route } = useRoute()
  const isOpen = useNotifier(isShow)
  const [isThere, setThere] = useState(isOpen)
  if (isOpen && !isThere) setThere(true)

  useEffect(() => closing(isShow), [isShow])
  useEffect(() => {
    if (!isOpen || autoDismissDuration === undefined) return
    const timer = setTimeout(closing(isShow), autoDismissDuration)
    return () => clearTimeout(timer)
  }, [isOpen, autoDismissDuration, isShow])

  return (
    <>
      <button
        ref={anchor}
        type="button"
        className={className}
        aria-expanded={isOpen}
        onClick={() => {
          isShow.value = !isShow.value
        }}
        onKeyDown={({ key }) => {
          if (key === 'Escape' || key === 'Tab') isShow.value = false
        }}
      >
        {children}
      </button>
      {isThere &&
        route.element &&
        createPortal(
          <Bubble
            anchor={anchor}
            isOpen={isOpen}
            look={look}
            onTouchOutside={closing(isShow)}
            onGone={() => setThere(false)}
          >
            {content}
          </Bubble>,
          route.element,
        )}
    </>
  )
}

const closing = (isShow: Notifier<boolean>) => () => {
  isShow.value = false
}

const folded = { scale: 0 }
const motion = { duration: 100, easing: 'linear' }

interface BubbleProps {
  anchor: RefObject<HTMLElement | null>
  isOpen: boolean
  look: BubbleLook
  onTouchOutside: () => void
  onGone: () => void
  children: ReactNode
}

function Bubble({ anchor, isOpen, look, onTouchOutside, onGone, children }: BubbleProps) {
  const { alignment, color, corner, padding, triangle, offset, canTouchOutside = true } = look
  const place = useRef<HTMLDivElement>(null)
  const bubble = useRef<HTMLOutputElement>(null)

  useLayoutEffect(() => {
    if (!anchor.current || !place.current) return
    return keepAt(anchor.current, place.current)
  }, [anchor])

  const leave = useEffectEvent(async (view: HTMLElement) => {
    await disappear(view, folded, motion)
    onGone()
  })
  useLayoutEffect(() => {
    if (!bubble.current) return
    if (isOpen) {
      // The closing animation may still run, and would leave the bubble folded.
      for (const leaving of bubble.current.getAnimations()) leaving.cancel()
      unawaited(appear(bubble.current, folded, motion), 'opening a bubble')
    } else unawaited(leave(bubble.current), 'closing a bubble')
  }, [isOpen])

  const gap = { '--gap': `${triangle?.height ?? 0}px` } as CSSProperties
  return (
    <div className={styles.layer}>
      {canTouchOutside && (
        <div ref={swallowTouches} className={styles.outside} onPointerDown={onTouchOutside} />
      )}
      <div
        ref={place}
        className={styles.place}
        style={{ translate: offset && `${offset.x}px ${offset.y}px` }}
      >
        <output
          ref={bubble}
          className={styles.bubble}
          data-alignment={alignment}
          style={{ background: color, borderRadius: corner, padding, ...gap }}
        >
          {children}
          {triangle && <Triangle {...triangle} color={color} />}
        </output>
      </div>
    </div>
  )
}

const wayAlong = { start: 0, center: 0.5, end: 1 }

function Triangle({
  width,
  height,
  alignment,
  offset = 0,
  color,
}: FFloatTriangle & { color?: string | undefined }) {
  const style = {
    '--width': `${width}px`,
    '--height': `${height}px`,
    '--along': `calc(${wayAlong[alignment]} * (100% - ${width}px) + ${offset}px)`,
    background: color,
  } as CSSProperties
  return <span className={styles.triangle} style={style} />
}

/** Keeps an element in the place and size of another one, whatever moves that one. */
function keepAt(anchor: HTMLElement, place: HTMLElement): () => void {
  let frame = 0
  const onFrame = () => {
    const page = place.parentElement?.getBoundingClientRect()
    const { left, top, width, height } = anchor.getBoundingClientRect()
    // A hidden view has no size.
    place.hidden = width === 0
    place.style.left = `${left - (page?.left ?? 0)}px`
    place.style.top = `${top - (page?.top ?? 0)}px`
    place.style.width = `${width}px`
    place.style.height = `${height}px`
    frame = requestAnimationFrame(onFrame)
  }
  onFrame()
  return () => cancelAnimationFrame(frame)
}

/** Prevents the click that a finger would cause below the closed bubble when it is lifted. */
const swallowTouches: RefCallback<HTMLElement> = (element) => {
  const swallow = (event: Event) => event.preventDefault()
  element?.addEventListener('touchstart', swallow, { passive: false })
}
