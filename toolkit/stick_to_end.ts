/** For a scroller whose content grows at its end, such as a conversation. */

import type { RefCallback } from 'react'
import { appear } from '#toolkit/motion.ts'
import { unawaited } from '#toolkit/unawaited.ts'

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
    const follow = () => {
      const { scrollTop } = scroller
      const left = distanceToEnd(scroller)
      // The end may also have moved away from the reader: only who moves up wants to leave it.
      if (scrollTop < this.lastTop) this.isAtEnd = left < 1
      else if (left < 24) this.isAtEnd = true
      this.lastTop = scrollTop
    }
    const resized = new ResizeObserver(() => {
      const grown = distanceToEnd(scroller)
      if (!this.isAtEnd || grown < 1) return
      this.showEnd()
      // What has come below pushes the rest up, instead of standing there at once.
      if (grown > scroller.clientHeight) return
      unawaited(appear(content, { translate: `0 ${grown}px` }, motion), 'moving up')
    })
    this.scroller = scroller
    this.isAtEnd = true
    scroller.addEventListener('scroll', follow, { signal: listening.signal, passive: true })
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
