/**
 * Virtualizes a long list (windowing): knows which cards are near the viewport, and measures them.
 */

import type { RefCallback } from 'react'
import { MasonryLayout } from '#toolkit/masonry_layout.ts'
import { scrollerOf } from '#toolkit/scroller_of.ts'

export class ListWindow {
  private readonly columns = new MasonryLayout()
  private items: readonly object[] = []
  /** The range that is rendered: the viewport with some overscan, in pixels of the list. */
  private from = 0
  private to = 0
  /** The focused card is always rendered, or scrolling would lose the keyboard's focus. */
  private focused = -1
  private list = document.body
  private scroller = document.body
  /**
   * Scroll anchoring: this card keeps its place on the screen when the cards above it turn out to
   * be higher or lower.
   */
  private held: { readonly index: number; readonly top: number } | undefined
  private moved = 0
  private readonly resized = new ResizeObserver(() => this.measure())

  constructor(private readonly redraw: () => void) {}

  readonly attach: RefCallback<HTMLElement> = (list: HTMLElement) => {
    this.list = list
    this.scroller = scrollerOf(list, 'y')
    const listening = new AbortController()
    const { signal } = listening
    this.scroller.addEventListener('scroll', this.look, { signal, passive: true })
    list.addEventListener('focusin', this.followFocus, { signal })
    list.addEventListener('focusout', this.followFocus, { signal })
    this.resized.observe(list)
    this.resized.observe(this.scroller)
    return () => {
      listening.abort()
      this.resized.disconnect()
    }
  }

  readonly attachCard: RefCallback<HTMLElement> = (card: HTMLElement) => {
    this.resized.observe(card)
    return () => this.resized.unobserve(card)
  }

  /** The cards that must exist, and the height of the whole list. */
  draw(items: readonly object[], columnCount: number, gap: number) {
    this.items = items
    const places = this.columns.place(items, columnCount, gap)
    if (this.held) {
      const moved = (places[this.held.index]?.top ?? 0) - this.held.top
      this.held = undefined
      this.moved += moved
      this.from += moved
      this.to += moved
    }
    const { from, to, focused } = this
    return {
      cards: places.filter((card) => {
        return (card.bottom >= from && card.top <= to) || card.index === focused
      }),
      height: places.reduce((end, { bottom }) => Math.max(end, bottom), 0),
    }
  }

  /** A layout effect: to be called after each render, before the browser paints. */
  readonly measure = (): void => {
    if (this.moved) this.scroller.scrollTop += this.moved
    this.moved = 0
    this.look()
    const cards = this.cards()
    const changed = cards.filter((card) => this.measureCard(card))
    if (changed.length === 0) return
    const screen = this.scroller.getBoundingClientRect()
    const seen = cards.find((card) => {
      const { top, bottom } = card.getBoundingClientRect()
      return bottom > screen.top && top < screen.bottom
    })
    this.held = seen && { index: indexOf(seen), top: Number.parseFloat(seen.style.top) }
    this.redraw()
  }

  /** Returns whether its height moves other cards. */
  private measureCard(card: HTMLElement) {
    const item = this.items[indexOf(card)]
    const height = Number.parseFloat(getComputedStyle(card).height)
    // Out of sight a card has no height.
    if (!item || Number.isNaN(height)) return false
    const before = this.columns.heightOf(item)
    // A card that is mounted again may still wait for its pictures, and keeps its old height.
    const isWaiting = [...card.querySelectorAll('img')].some(({ complete }) => !complete)
    if (height === before || (before && isWaiting)) return false
    return this.columns.setHeight(item, height)
  }

  private cards() {
    return [...this.list.children] as HTMLElement[]
  }

  private readonly followFocus = ({ type, target }: FocusEvent) => {
    const card = this.cards().find((drawn) => drawn.contains(target as Node))
    this.focused = card && type === 'focusin' ? indexOf(card) : -1
  }

  private readonly look = () => {
    const { list, scroller } = this
    const halfScreen = scroller.clientHeight / 2
    if (!list.offsetParent || !halfScreen) return
    const offset = scroller.getBoundingClientRect().top - list.getBoundingClientRect().top
    // In steps of half a viewport, so that it seldom renders.
    const from = (Math.floor(offset / halfScreen) - 2) * halfScreen
    const to = from + 7 * halfScreen
    if (from === this.from && to === this.to) return
    this.from = from
    this.to = to
    this.redraw()
  }
}

const indexOf = (card: HTMLElement) => Number(card.dataset.index)
