/**
 * A list that refreshes when it is pulled at its beginning and loads more when it is pulled at its
 * end, by finger or mouse; a further turn of the wheel at the end counts as a pull. Nothing renders
 * while the finger moves: the list is moved, and the header and footer get their state, as styles.
 */

import type { RefCallback } from 'react'
import { listenToPulls, type Place } from '#app/widgets/qrefresh/pull_input.ts'
import { feedback } from '#packages/plumo_vibrate/index.ts'
import { inSight } from '#toolkit/in_sight.ts'
import { appear, disappear } from '#toolkit/motion.ts'
import { scrollerOf } from '#toolkit/scroller_of.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { watchWheel } from '#toolkit/wheel_turns.ts'

/** How long the header and the footer stay open after loading, in milliseconds. */
const finishedTime = 1000
const motion = { duration: 200 }
/** How far a press must move before its direction is known. */
const slop = 3

/** The names of the browser's properties along each direction. */
const axes = {
  x: {
    along: 'clientX',
    across: 'clientY',
    delta: 'deltaX',
    offset: 'scrollLeft',
    size: 'clientWidth',
    length: 'scrollWidth',
    /** The sides of the header and the footer that touch the list. */
    start: 'right',
    end: 'left',
  },
  y: {
    along: 'clientY',
    across: 'clientX',
    delta: 'deltaY',
    offset: 'scrollTop',
    size: 'clientHeight',
    length: 'scrollHeight',
    start: 'bottom',
    end: 'top',
  },
} as const

export type Side = 'start' | 'end'

export interface EdgeSettings {
  /** The size of the open edge, and the length of the pull that starts its work. */
  readonly extent: number
  /** Undefined while there is nothing to refresh or load. */
  readonly work: (() => unknown) | undefined
  /** Whether the work also begins when the edge comes near. */
  readonly isInfinite?: boolean
}

/** The header or the footer. */
interface Edge {
  readonly side: Side
  readonly element: HTMLElement
  readonly settings: () => EdgeSettings
  /** The states in their order; undefined at rest. The element carries them as an attribute. */
  state?: 'drag' | 'armed' | 'busy' | 'finished' | 'done' | undefined
  /** Counts the runs of the edge's work; only the newest run closes the edge. */
  turn: number
}

export class RefreshArea {
  private readonly axis: (typeof axes)['x' | 'y']
  private readonly edges: { [side in Side]?: Edge } = {}
  private area = document.body
  private scroller = document.body
  /** The finger's position when the list reached its edge; a pull is measured from there. */
  private from: Place | undefined
  /** Whether the finger moves in the direction of the list, and not across it. */
  private goesAlong = false
  private pulled: Edge | undefined
  /** The size of the scroller when the pull began. */
  private room = 0
  private readonly isNewTurn = watchWheel()
  /** The scroll position after the last scroll event, or after an edge has closed. */
  private lastOffset = 0

  constructor(readonly direction: 'x' | 'y') {
    this.axis = axes[direction]
  }

  /** For the `ref` of the element around header, list and footer, which lies in a scroller. */
  readonly attach: RefCallback<HTMLElement> = (area: HTMLElement) => {
    const scroller = scrollerOf(area, this.direction)
    this.area = area
    this.scroller = scroller
    // The browser's own effects at the end of a list would add to these. Sideways the document
    // forbids them.
    if (this.direction === 'y') scroller.style.setProperty('overscroll-behavior-y', 'none')
    area.style.setProperty('overflow-anchor', 'none')
    area.style.setProperty('-webkit-user-select', 'none')
    const listening = new AbortController()
    const { signal } = listening
    scroller.addEventListener('wheel', this.roll, { signal, passive: true })
    scroller.addEventListener('scroll', this.onScroll, { signal, passive: true })
    const endPulls = listenToPulls(scroller, this)
    return () => {
      endPulls()
      listening.abort()
    }
  }

  addEdge(side: Side, element: HTMLElement, settings: () => EdgeSettings): () => void {
    this.edges[side] = { side, element, settings, turn: 0 }
    return () => {
      delete this.edges[side]
    }
  }

  /** Refreshes or loads more, as a pull at that side would. */
  pull(side: Side): void {
    const edge = this.edges[side]
    // A second refresh may have other parameters; a second request for more would get the same page.
    if (edge && (side === 'start' || this.canWork(edge))) {
      unawaited(this.work(edge, true), `the work at a list's ${side}`)
    }
  }

  /** Loads the next page near the end of a list with infinite loading. */
  loadNearEnd(): void {
    const { scroller, axis } = this
    const { end } = this.edges
    if (!end?.settings().isInfinite || !this.canWork(end)) return
    const seen = scroller[axis.offset] + scroller[axis.size] * 1.5
    if (seen >= scroller[axis.length]) unawaited(this.work(end, false), 'loading more')
  }

  /**
   * Loads more while the list is too short to be scrolled, and so cannot be pulled. To be called
   * when a page has come: the footer may still be busy with it.
   */
  fillScreen(): void {
    const { end } = this.edges
    if (!end?.settings().work || !this.area.offsetParent) return
    const list = this.area.getBoundingClientRect()
    const screen = this.scroller.getBoundingClientRect()
    const isSeenWhole = list.top >= screen.top && list.bottom <= screen.bottom
    if (isSeenWhole) unawaited(this.work(end, false), 'filling the screen')
  }

  /** Resolves when the list is visible: not on a covered page or a hidden tab. */
  inSight(): Promise<void> | undefined {
    return inSight(this.area)
  }

  down(at: Place): void {
    this.from = at
    this.goesAlong = false
  }

  move(at: Place): boolean {
    const { from, pulled, axis } = this
    if (!from) return false
    const way = at[axis.along] - from[axis.along]
    if (!pulled) return this.beginPull(at, way, at[axis.across] - from[axis.across])
    const distance = pulled.side === 'start' ? way : -way
    if (distance >= 0) {
      this.dragTo(pulled, distance)
      return true
    }
    // The list is back at its edge; from here the finger scrolls it.
    this.from = at
    this.pulled = undefined
    this.stopMotion()
    setState(pulled, undefined)
    return false
  }

  up(isCancelled: boolean): void {
    const { pulled } = this
    this.from = undefined
    this.pulled = undefined
    if (pulled?.state === 'armed' && !isCancelled) this.pull(pulled.side)
    else if (pulled) unawaited(this.close(pulled), 'letting a list go back')
  }

  private beginPull(at: Place, way: number, across: number): boolean {
    if (Math.hypot(way, across) < slop) return false
    if (!this.goesAlong && Math.abs(across) > Math.abs(way)) {
      this.from = undefined
      return false
    }
    this.goesAlong = true
    const edge = this.edges[way > 0 ? 'start' : 'end']
    if (!edge || edge.state || !this.canWork(edge) || !this.isAt(edge)) {
      this.from = at
      return false
    }
    this.pulled = edge
    this.room = this.scroller[this.axis.size]
    return true
  }

  /** Moves the list with the finger. The further it is pulled, the less it follows. */
  private dragTo(edge: Edge, distance: number) {
    const { room } = this
    const extent = (distance * room) / (2 * room + distance)
    this.area.style.translate = this.shift(edge.side === 'start' ? extent : -extent)
    const state = extent < edge.settings().extent ? 'drag' : 'armed'
    if (state === edge.state) return
    setState(edge, state)
    if (state === 'armed') feedback('medium')
  }

  private readonly roll = (event: WheelEvent) => {
    const isNewTurn = this.isNewTurn(event)
    const { end } = this.edges
    if (!isNewTurn || event[this.axis.delta] <= 0 || !end || !this.isAt(end)) return
    // A wheel turn that has only just brought the list to its end does not load.
    if (this.scroller[this.axis.offset] === this.lastOffset) this.pull('end')
  }

  private readonly onScroll = () => {
    const offset = this.scroller[this.axis.offset]
    if (offset === this.lastOffset) return
    this.lastOffset = offset
    this.loadNearEnd()
  }

  private isAt({ side }: Edge) {
    const { scroller, axis } = this
    const offset = scroller[axis.offset]
    return (side === 'start' ? offset : scroller[axis.length] - scroller[axis.size] - offset) < 1
  }

  private canWork({ state, settings }: Edge) {
    // Several lists may share a scroller; only one of them is visible.
    return state !== 'busy' && settings().work && this.area.offsetParent
  }

  private async work(edge: Edge, reveal: boolean) {
    const { scroller, axis } = this
    const turn = ++edge.turn
    const length = scroller[axis.length]
    this.open(edge, reveal)
    try {
      await edge.settings().work?.()
    } finally {
      if (turn === edge.turn) setState(edge, 'finished')
      await new Promise((resolve) => setTimeout(resolve, finishedTime))
      // Closing an edge on a covered page would shift the list's scroll position.
      await this.inSight()
      if (turn === edge.turn) await this.close(edge)
    }
    // If nothing came, the next attempt waits for a scroll.
    if (scroller[axis.length] > length) this.loadNearEnd()
  }

  /** Opens the edge and animates the visible content to its new place. */
  private open(edge: Edge, reveal: boolean) {
    const { scroller, axis } = this
    const goThere = () => {
      if (reveal) scroller[axis.offset] = edge.side === 'start' ? 0 : scroller[axis.length]
    }
    goThere()
    const before = this.innerSide(edge)
    this.stopMotion()
    setState(edge, 'busy')
    goThere()
    const way = before - this.innerSide(edge)
    if (way) unawaited(appear(this.area, { translate: this.shift(way) }, motion), 'opening a list')
  }

  /** Animates the list over the edge, and then takes the edge out of the layout. */
  private async close(edge: Edge) {
    const { scroller, axis } = this
    const { turn } = edge
    const way = edge.state === 'finished' ? this.seenRoom(edge) : 0
    if (edge.state === 'finished') setState(edge, 'done')
    await disappear(this.area, { translate: this.shift(way) }, motion)
    if (turn !== edge.turn) return this.stopMotion()
    const before = this.innerSide(edge)
    this.stopMotion()
    setState(edge, undefined)
    // Keeps the visible content in place where the user has scrolled on meanwhile.
    const drift = this.innerSide(edge) - before
    if (drift) scroller[axis.offset] += drift
    this.lastOffset = scroller[axis.offset]
  }

  /** How far the list must move to cover the visible part of an open edge. */
  private seenRoom({ side, settings }: Edge) {
    const { scroller, axis } = this
    const { extent, isInfinite } = settings()
    const offset = scroller[axis.offset]
    if (side === 'start') return Math.min(0, offset - extent)
    const beyond = offset + scroller[axis.size] + extent - scroller[axis.length]
    // Without infinite loading the footer never closes.
    return isInfinite ? Math.max(0, Math.min(offset, beyond)) : 0
  }

  private innerSide({ side, element }: Edge) {
    return element.getBoundingClientRect()[this.axis[side]]
  }

  private shift(way: number) {
    return this.direction === 'x' ? `${way}px` : `0 ${way}px`
  }

  private stopMotion() {
    for (const animation of this.area.getAnimations()) animation.cancel()
    this.area.style.translate = ''
  }
}

function setState(edge: Edge, state: Edge['state']) {
  edge.state = state
  if (state) edge.element.dataset.state = state
  else delete edge.element.dataset.state
}
