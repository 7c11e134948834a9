/**
 * Requests pictures again that a weak network has lost. The phone does not notice that, so they are
 * requested when their page or the app comes to the front, and after a while.
 */

import { appState } from '#packages/page_lifecycle/index.ts'

/** One transparent pixel, in place of the browser's icon for a broken image. */
export const nothing = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

/**
 * Milliseconds. The pause doubles with each failure, since a picture may be gone for good, and the
 * patience with each lost reply, since its server may be slow.
 */
const firstPause = 5_000
const firstPatience = 15_000
/** As long as the phone waits for any reply. */
const longestPatience = 60_000
const longestPause = 300_000
/** For a picture that has begun to come. */
const longestTransfer = 300_000

/** The pictures that have not come yet. */
const expected = new Map<HTMLImageElement, ExpectedPicture>()

interface Failures {
  /** Since there was a reason to request missing pictures at once. */
  readonly count: number
  /** How often patience has ended since the picture came last. */
  readonly lostReplies: number
  /** When the address is to be requested again. */
  readonly pauseEnd: number
}

/** By address: carousels and lists show the same picture in new elements. */
const failures = new Map<string, Failures>()

appState.listen((state) => {
  if (state !== 'resumed') return
  forgetPauses()
  for (const picture of expected.values()) picture.comeToFront()
})

class ExpectedPicture {
  private timer: ReturnType<typeof setTimeout> | undefined
  private view: IntersectionObserver | undefined
  private page: ResizeObserver | undefined
  private isOnPage = true
  /** Requested again, and not given up yet. */
  private isOnItsWay = false
  private requestedAt = 0
  /** When it was requested, or one of its neighbours came. */
  private lastArrival = 0

  constructor(
    private readonly image: HTMLImageElement,
    readonly address: string,
    private readonly request = () => this.requestFromBrowser(),
  ) {}

  /**
   * The browser does not tell when it requests a lazy picture. It does so when that comes into view, or
   * earlier.
   */
  startWaiting(): void {
    this.stopWaiting()
    if (this.image.loading === 'lazy') {
      this.view = new IntersectionObserver((changes) => {
        if (changes.some(({ isIntersecting }) => isIntersecting)) this.waitForReply()
      })
      this.view.observe(this.image)
    } else this.waitForReply()
  }

  /** A browser would wait for ever for a lost reply, and with a few of them request no others. */
  private waitForReply(): void {
    const { lostReplies } = failuresOf(this.address)
    const usualPatience = doubled(firstPatience, lostReplies, longestPatience)
    this.requestedAt = performance.now()
    this.lastArrival = this.requestedAt
    const check = () => {
      if (this.image.complete) return
      // One that has begun may be slow, and would never end if each request had the same time.
      const ownPatience = this.isComing
        ? doubled(2 * firstPatience, lostReplies, longestTransfer)
        : usualPatience
      const rest = this.lastArrival + ownPatience - performance.now()
      if (rest > 0) this.wait(rest, check)
      else this.fail(1)
    }
    this.wait(usualPatience, check)
  }

  /**
   * The browser requests a few pictures at a time: while others come, this one may have to wait. Those
   * that are requested much later do not count: a carousel goes on with pictures from the browser's
   * cache.
   */
  waitForNeighbour({ requestedAt }: ExpectedPicture): void {
    if (requestedAt < this.requestedAt + firstPause) this.lastArrival = performance.now()
  }

  fail(lostReplies = 0): void {
    this.page ??= this.watchPage()
    this.requestAfter(pauseAfterFailure(this.address, lostReplies))
  }

  /** Leaves the first request alone, which is likely to end well. */
  retry(): void {
    if (this.page && this.canBeSeen && !this.isComing) this.requestAfter(0)
  }

  /** What is on its way goes on: a slow picture would never come to users who look away now and then. */
  comeToFront(): void {
    if (!this.isOnItsWay) this.retry()
  }

  end(): void {
    this.stopWaiting()
    this.page?.disconnect()
  }

  private get isComing(): boolean {
    return !this.image.src.startsWith(nothing) && this.image.naturalWidth > 0
  }

  private get canBeSeen(): boolean {
    return this.isOnPage && appState.value !== 'paused'
  }

  private requestAfter(pause: number): void {
    // Ends a request that still runs: the browser would join it to the next one.
    this.image.src = nothing
    this.isOnItsWay = false
    this.wait(pause, () => {
      if (!this.canBeSeen) return
      this.isOnItsWay = true
      this.request()
    })
  }

  private requestFromBrowser(): void {
    this.image.src = this.address
    this.startWaiting()
  }

  /** The picture has no size while another page or tab is shown. */
  private watchPage(): ResizeObserver {
    this.isOnPage = this.image.checkVisibility()
    const page = new ResizeObserver(() => {
      const wasOnPage = this.isOnPage
      this.isOnPage = this.image.checkVisibility()
      if (this.isOnPage && !wasOnPage) this.comeToFront()
    })
    page.observe(this.image)
    return page
  }

  private wait(time: number, next: () => void): void {
    this.stopWaiting()
    this.timer = setTimeout(next, time)
  }

  private stopWaiting(): void {
    clearTimeout(this.timer)
    this.view?.disconnect()
  }
}

/**
 * To be called when the browser begins to load a picture. Returns the function to be called when the
 * element leaves.
 */
export function expectPicture(image: HTMLImageElement): () => void {
  expectedOf(image).startWaiting()
  return () => forgetPicture(image)
}

/** `request` is for pictures that the browser does not load itself. */
export function showMissing(image: HTMLImageElement, address?: string, request?: () => void): void {
  expectedOf(image, address, request).fail()
}

export function pictureHasCome(image: HTMLImageElement): void {
  const arrived = expected.get(image)
  if (arrived) {
    failures.delete(arrived.address)
    for (const picture of expected.values()) picture.waitForNeighbour(arrived)
  }
  forgetPicture(image)
}

export function forgetPicture(image: HTMLImageElement): void {
  expected.get(image)?.end()
  expected.delete(image)
}

/** Requests them at once: the network is back, or the user has asked for the page again. */
export function loadMissingPictures(): void {
  forgetPauses()
  for (const picture of expected.values()) picture.retry()
}

/** A slow server is still given the time that it has needed. */
function forgetPauses(): void {
  for (const [address, { lostReplies }] of failures) {
    failures.set(address, { count: 0, lostReplies, pauseEnd: 0 })
  }
}

function expectedOf(
  image: HTMLImageElement,
  address = image.src,
  request?: () => void,
): ExpectedPicture {
  const picture = expected.get(image) ?? new ExpectedPicture(image, address, request)
  expected.set(image, picture)
  return picture
}

const failuresOf = (address: string): Failures =>
  failures.get(address) ?? { count: 0, lostReplies: 0, pauseEnd: 0 }

/** A failure before the pause has ended does not count: the picture was only shown anew. */
function pauseAfterFailure(address: string, newlyLost: number): number {
  const { count, lostReplies, pauseEnd } = failuresOf(address)
  const now = performance.now()
  if (now < pauseEnd) return pauseEnd - now
  const pause = doubled(firstPause, count, longestPause)
  failures.set(address, {
    count: count + 1,
    lostReplies: lostReplies + newlyLost,
    pauseEnd: now + pause,
  })
  return pause
}

const doubled = (time: number, times: number, longest: number) =>
  Math.min(time * 2 ** times, longest)
