/** Auto-scroll for a list that grows at its end, such as a chat. */

import type { RefCallback } from 'react'
import { appear } from '#toolkit/motion.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** User input that scrolls, if a scroll event follows within `touchTime`. */
const touches = ['touchmove', 'wheel', 'keydown', 'pointerdown']
const touchTime = 300

const motion = { duration: 300, easing: 'ease' }

/** Keeps the end in view, unless the user has scrolled away from it. */
export class StickToEnd {
  private isAtEnd = true
  private scroller: HTMLElement | undefined
  private lastTop = 0

  /** For the scroller; its only child is the content. */
  readonly attach: RefCallback<HTMLElement> = (scroller: HTMLElement) => {
    const content = scroller.firstElementChild as HTMLElement
    const listening = new AbortController()
    let lastTouch = Number.NEGATIVE_INFINITY
    const noteTouch = () => {
      lastTouch = performance.now()
    }
    const onScroll = () => {
      const { scrollTop } = scroller
      const left = distanceToEnd(scroller)
      // Virtualized lists scroll by themselves too, where cards differ from their estimated
      // heights.
      const isReader = performance.now() - lastTouch < touchTime
      if (isReader && scrollTop < this.lastTop) this.isAtEnd = left < 1
      else if (left < 24) this.isAtEnd = true
      this.lastTop = scrollTop
    }
    const resized = new ResizeObserver(() => {
      const grown = distanceToEnd(scroller)
      if (!this.isAtEnd || grown < 1) return
      this.showEnd()
      // New content pushes the rest up with an animation.
      if (grown > scroller.clientHeight) return
      unawaited(appear(content, { translate: `0 ${grown}px` }, motion), 'moving up')
    })
    this.scroller = scroller
    this.isAtEnd = true
    const options = { signal: listening.signal, passive: true }
    scroller.addEventListener('scroll', onScroll, options)
    for (const touch of touches) scroller.addEventListener(touch, noteTouch, options)
    resized.observe(scroller)
    resized.observe(content)
    return () => {
      listening.abort()
      resized.disconnect()
      this.scroller = undefined
    }
  }

  readonly showEnd = (): void => {
    this.isAtEnd = true
    if (!this.scroller) return
    this.scroller.scrollTop = this.scroller.scrollHeight
    this.lastTop = this.scroller.scrollTop
  }
}

const distanceToEnd = ({ scrollHeight, scrollTop, clientHeight }: HTMLElement) =>
  scrollHeight - scrollTop - clientHeight
