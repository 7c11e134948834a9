/**
 * Requests pictures again that a weak network has lost. The phone does not notice that, so they are
 * requested when their page or the app comes to the front, and after a while.
 */

import { appState } from '#packages/page_lifecycle/index.ts'

/** One transparent pixel, in place of the browser's icon for a broken image. */
export const nothing = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

/** Milliseconds. Both double with each failure: a picture may be gone for good, or its server slow. */
const firstPause = 5_000
const firstPatience = 15_000
/** As long as the phone waits for any reply. */
const longestPatience = 60_000

/** The pictures that have not come yet. */
const expected = new Map<HTMLImageElement, ExpectedPicture>()
/** How often an address has failed: carousels and lists show the same picture in new elements. */
const failures = new Map<string, number>()

appState.listen((state) => {
  if (state === 'resumed') loadMissingPictures()
})

class ExpectedPicture {
  private failures: number
  private timer: ReturnType<typeof setTimeout> | undefined
  private page: ResizeObserver | undefined
  private isOnPage = true
  private requestedAt = 0
  /** When it was requested, or one of its neighbours came. */
  private lastArrival = 0

  constructor(
    private readonly image: HTMLImageElement,
    readonly address: string,
    private readonly request = () => this.requestFromBrowser(),
  ) {
    this.failures = failures.get(address) ?? 0
  }

  /** A browser would wait for ever for a lost reply, and with a few of them request no others. */
  waitForReply(): void {
    const patience = firstPatience * 2 ** this.failures
    const usualPatience = Math.min(patience, longestPatience)
    this.requestedAt = performance.now()
    this.lastArrival = this.requestedAt
    const check = () => {
      // The browser requests lazy pictures when it wants to, and the others a few at a time.
      if (this.image.complete || this.image.loading === 'lazy') return
      // One that has begun may be slow, and would never end if each request had the same time.
      const ownPatience = this.isComing ? 2 * patience : usualPatience
      const rest = this.lastArrival + ownPatience - performance.now()
      if (rest > 0) this.wait(rest, check)
      else this.fail()
    }
    this.wait(usualPatience, check)
  }

  /**
   * Those that are requested much later do not count: a carousel goes on with pictures from the
   * browser's cache.
   */
  waitForNeighbour({ requestedAt }: ExpectedPicture): void {
    if (requestedAt < this.requestedAt + firstPause) this.lastArrival = performance.now()
  }

  fail(): void {
    this.page ??= this.watchPage()
    this.requestAfter(firstPause * 2 ** this.failures++)
    failures.set(this.address, this.failures)
  }

  /** Leaves the first request alone, which is likely to end well. */
  retry(): void {
    if (this.page && this.canBeSeen && !this.isComing) this.requestAfter(0)
  }

  end(): void {
    clearTimeout(this.timer)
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
    this.wait(pause, () => {
      if (this.canBeSeen) this.request()
    })
  }

  private requestFromBrowser(): void {
    this.image.src = this.address
    this.waitForReply()
  }

  /** The picture has no size while another page or tab is shown. */
  private watchPage(): ResizeObserver {
    this.isOnPage = this.image.checkVisibility()
    const page = new ResizeObserver(() => {
      const wasOnPage = this.isOnPage
      this.isOnPage = this.image.checkVisibility()
      if (this.isOnPage && !wasOnPage) this.retry()
    })
    page.observe(this.image)
    return page
  }

  private wait(time: number, next: () => void): void {
    clearTimeout(this.timer)
    this.timer = setTimeout(next, time)
  }
}

/**
 * To be called when the browser begins to load a picture. Returns the function to be called when the
 * element leaves, or gets another picture.
 */
export function expectPicture(image: HTMLImageElement): () => void {
  expectedOf(image).waitForReply()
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
  failures.clear()
  for (const picture of expected.values()) picture.retry()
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
