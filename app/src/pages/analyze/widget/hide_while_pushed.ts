import type { RefCallback } from 'react'
import { scrollerOf } from '#toolkit/scroller_of.ts'

/** Milliseconds without a scroll event after which a movement has ended. */
const restTime = 100

/** For the `ref` of a table's titles: hides them while a finger scrolls the rows up. */
export const hideWhilePushed: RefCallback<HTMLElement> = (titles: HTMLElement) => {
  const scroller = scrollerOf(titles, 'y')
  const listening = new AbortController()
  const options = { signal: listening.signal, passive: true }
  let isHeld = false
  let lastTop = 0
  let timer = 0

  const show = () => titles.removeAttribute('data-pushed')
  const showAtRest = () => {
    clearTimeout(timer)
    if (!isHeld) timer = window.setTimeout(show, restTime)
  }
  const release = () => {
    isHeld = false
    showAtRest()
  }
  const hold = ({ target }: TouchEvent) => {
    isHeld = true
    // The target still receives the end of its touch after its row has been removed.
    target?.addEventListener('touchend', release, { ...options, once: true })
    target?.addEventListener('touchcancel', release, { ...options, once: true })
  }
  const onScroll = () => {
    const { scrollTop } = scroller
    if (isHeld && scrollTop > lastTop) titles.setAttribute('data-pushed', '')
    else if (scrollTop < lastTop) show()
    lastTop = scrollTop
    showAtRest()
  }
  scroller.addEventListener('touchstart', hold, options)
  scroller.addEventListener('scroll', onScroll, options)
  return () => {
    listening.abort()
    clearTimeout(timer)
  }
}
