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
  /** The cursors that have led here. */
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
      const { items } = answer.data
      place = this.placeAfter(answer.data, before)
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

  /** Remembers where the page leads. A cursor that comes again would lead in a circle. */
  private placeAfter(page: Page, before: Place<Page>): Place<Page> {
    const passed = [...before.passed, before.next]
    const next = passed.includes(page.pCursor) ? lastCursor : page.pCursor
    const place = { page, next, passed }
    this.places.set(page.items, place)
    return place
  }
}
