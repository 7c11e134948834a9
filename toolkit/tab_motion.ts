/**
 * Animates tabs that lie in one scroll container: the shown one and its neighbour follow a finger
 * sideways, and after a change the old one leaves while the new one comes. Renders only when a tab
 * is mounted or hidden.
 */

import {
  type RefCallback,
  type RefObject,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { flushSync } from 'react-dom'
import { useGestures } from '#toolkit/gestures.ts'
import { appear } from '#toolkit/motion.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Pixels per second. */
const flingSpeed = 400

interface TabScroll {
  /** The scroll offset now, and the one that this tab would have. */
  offset(): number
  offsetOf(tab: number): number
  showTab(tab: number): void
}

interface TabMotion {
  /** For the element around the tabs. */
  swipe: RefCallback<HTMLElement>
  tabView: RefObject<HTMLDivElement | null>
  /** The neighbour that is seen beside the shown tab during a swipe or a change, if any. */
  beside: number | null
  besideView: RefObject<HTMLDivElement | null>
}

export function useTabMotion(
  scroll: TabScroll,
  tab: number,
  count: number,
  onTab: ((tab: number) => void) | undefined,
): TabMotion {
  const tabView = useRef<HTMLDivElement>(null)
  const besideView = useRef<HTMLDivElement>(null)
  const [beside, setBeside] = useState<number | null>(null)
  const [shown, setShown] = useState(tab)
  if (tab !== shown) {
    setShown(tab)
    setBeside(shown)
  }
  /** How far the finger has taken the tabs. */
  const shift = useRef(0)
  /** The vertical offset of the neighbour, which has a scroll offset of its own. */
  const drop = useRef(0)
  const glides = useRef(0)

  const translations = (to: number) => {
    const side = beside === null ? 0 : Math.sign(beside - tab)
    return [`${to}px`, `calc(${side * 100}% + ${to}px) ${drop.current}px`] as const
  }

  const drag = (to: number) => {
    shift.current = to
    const [mine, neighbours] = translations(to)
    if (tabView.current) tabView.current.style.translate = to ? mine : ''
    if (besideView.current) besideView.current.style.translate = neighbours
  }

  /** Animates both tabs from where they are seen to their places, then hides the neighbour. */
  const glide = async (from: number) => {
    const number = ++glides.current
    const starts = translations(from)
    drag(0)
    const views = [tabView.current, besideView.current]
    await Promise.all(
      views.map((view, index) =>
        view ? appear(view, { translate: starts[index] ?? '' }, { duration: 200 }) : null,
      ),
    )
    if (number === glides.current) setBeside(null)
  }

  const changeTab = useEffectEvent((to: number) => {
    const before = scroll.offset()
    scroll.showTab(to)
    if (beside === null) return
    drop.current = scroll.offset() - before
    // Seen from the new tab: the finger has left the old one at its shift.
    const width = tabView.current?.clientWidth ?? 0
    unawaited(glide(shift.current - Math.sign(beside - to) * width), 'changing a tab')
  })
  useLayoutEffect(() => changeTab(tab), [tab])

  const placeNeighbour = useEffectEvent((neighbour: number) => {
    if (!shift.current) return
    drop.current = scroll.offset() - scroll.offsetOf(neighbour)
    drag(shift.current)
  })
  useLayoutEffect(() => {
    if (beside !== null) placeNeighbour(beside)
  }, [beside])

  const neighbourAt = (to: number) => {
    const neighbour = tab - Math.sign(to)
    return neighbour !== tab && neighbour >= 0 && neighbour < count ? neighbour : null
  }

  const swipe = useGestures({
    pan: onTab && {
      axis: 'x',
      onStart: () => {
        glides.current++
        for (const view of [tabView.current, besideView.current]) {
          for (const running of view?.getAnimations() ?? []) running.cancel()
        }
      },
      onMove: ({ dx }) => {
        const neighbour = neighbourAt(shift.current + dx)
        // Rubber banding: where there is no other tab, it follows less.
        drag(shift.current + (neighbour === null ? dx / 4 : dx))
        // Synchronously: a deferred update would overwrite that of a tab change.
        if (neighbour !== null && neighbour !== beside) flushSync(() => setBeside(neighbour))
      },
      onEnd: ({ velocityX, isCancelled }) => {
        const { current: swiped } = shift
        const next = neighbourAt(swiped)
        const isFling = Math.abs(velocityX) > flingSpeed
        const isFar = Math.abs(swiped) > (tabView.current?.clientWidth ?? 0) / 3
        const goesOn = isFling ? velocityX * swiped > 0 : isFar
        const number = glides.current
        if (goesOn && !isCancelled && next !== null) flushSync(() => onTab(next))
        // After a tab change, an animation is running already.
        if (number === glides.current) unawaited(glide(swiped), 'keeping a tab')
      },
    },
  })
  return { swipe, tabView, beside, besideView }
}
