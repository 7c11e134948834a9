/** The base of lists whose server sends a cursor to the next page with each page. */

import { PagedList } from '#app/blocs/paged_list.ts'
import {
  type Answer,
  type CursorPage,
  type OnCopy,
  serverFault,
} from '#app/service/network/server_call.ts'

const lastCursor = 'no_more'
/** After so many pages without items the list fails, and the user may let it go on. */
const mostEmptyPages = 20

/** Where the list goes on after a page. */
interface Place<Page> {
  /** Undefined before the first page. */
  readonly page?: Page
  readonly next: string
  /** The cursors that have come so far. */
  readonly passed: readonly string[]
}

const beginning = { next: '', passed: [] }

export abstract class CursorList<
  T,
  Page extends CursorPage<T> = CursorPage<T>,
> extends PagedList<T> {
  private readonly places = new WeakMap<readonly T[], Place<Page>>()
  private place: Place<Page> = beginning
  /** Where a failed search for the first item goes on: the list may begin with many empty pages. */
  private searchPlace: Place<Page> = beginning

  /** An empty cursor asks for the first page; any other one came with the page `before`. */
  protected abstract requestFrom(
    cursor: string,
    onCopy?: OnCopy<Page>,
    before?: Page,
  ): Promise<Answer<Page>>

  /** Identifies an item across pages. */
  protected idOf(item: T): unknown {
    return item
  }

  /** Called with each page just before it is added to the list. */
  protected take(_page: Page): void {}

  override getNewData(): Promise<void> {
    this.searchPlace = beginning
    return super.getNewData()
  }

  /** Goes on behind the empty pages that have come. */
  override tryAgain(): Promise<void> {
    return this.searchPlace === beginning ? this.getNewData() : this.getMoreData()
  }

  /** Does nothing after the last page, which has no cursor. */
  override async getMoreData(): Promise<void> {
    if (!this.content.value.noMore) await super.getMoreData()
  }

  /**
   * A page without items does not end the list, and the next one follows at once: a server may have
   * dropped what has gone offline.
   */
  protected override async requestPage(
    page: number,
    onCopy: OnCopy<readonly T[]>,
    isWanted: () => boolean,
  ): Promise<Answer<readonly T[]>> {
    let place = page === 1 ? this.searchPlace : this.place
    // A server that refuses this cursor is asked from the beginning next time.
    if (page === 1) this.searchPlace = beginning
    for (let pages = 0; pages < mostEmptyPages; pages++) {
      const before: Place<Page> = place
      const showCopy = (copy: Page) => {
        this.placeAfter(copy, before)
        onCopy?.(copy.items)
      }
      const answer = await this.requestFrom(before.next, onCopy && showCopy, before.page)
      if (answer.failure) return answer
      const isRepetition = this.isRepetition(answer.data, before, page === 1 ? [] : this.items)
      // Pages with the same cursor also have the same stored copy.
      if (isRepetition && answer.outdatedBy) return { failure: answer.outdatedBy }
      const data = isRepetition ? { ...answer.data, items: [], pCursor: lastCursor } : answer.data
      const { items } = data
      place = this.placeAfter(data, before)
      if (items.length > 0 || place.next === lastCursor) return { ...answer, data: items }
      if (!isWanted()) break
      // The next attempt goes on from here.
      if (page === 1) this.searchPlace = place
      else this.place = place
    }
    return { failure: serverFault }
  }

  protected override joined(before: readonly T[], items: readonly T[]) {
    this.place = this.places.get(items) ?? beginning
    if (this.place.page) this.take(this.place.page)
    return super.joined(before, items)
  }

  protected override isLastPage(): boolean {
    return this.place.next === lastCursor
  }

  /**
   * Whether the page leads in a circle. A cursor that comes again does not tell: some servers send
   * the same one with each page, and remember the place themselves.
   */
  private isRepetition(page: Page, before: Place<Page>, known: readonly T[]): boolean {
    if (!before.passed.includes(page.pCursor)) return false
    const ids = new Set(known.map((item) => this.idOf(item)))
    return page.items.every((item) => ids.has(this.idOf(item)))
  }

  /** Remembers where the page leads. An empty cursor would lead back to the first page. */
  private placeAfter(page: Page, before: Place<Page>): Place<Page> {
    const next = page.pCursor || lastCursor
    const place = { page, next, passed: [...before.passed, next] }
    this.places.set(page.items, place)
    return place
  }
}
