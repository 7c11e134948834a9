/** Loads a list page by page, from wherever its pages come. */

import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** Why a page has not come. */
export interface PageFailure {
  readonly message: string
}

export type PageAnswer<Page, Failure> =
  | {
      readonly data: Page
      readonly failure?: undefined
      /** Why this is an old copy of the page. */
      readonly outdatedBy?: Failure
    }
  | { readonly data?: undefined; readonly failure: Failure; readonly outdatedBy?: undefined }

type OnCopy<Page> = ((copy: Page) => void) | undefined

/** A list is loading, has failed, is complete, or is none of these and can load more. */
interface ListState<Failure> {
  readonly isLoading: boolean
  /** The last page was empty. `getMoreData` would still request it again. */
  readonly noMore: boolean
  /** Why the last page has not come. `getMoreData` asks for it again. */
  readonly failure: Failure | null
}

export interface ListContent<T, Failure> extends ListState<Failure> {
  readonly items: readonly T[]
  /** The list is an old copy of its first page: the new one has not come. */
  readonly isOldCopy: boolean
  /** The items belong to the previous filter or order; those for the present one are loading. */
  readonly isOutdated: boolean
}

const ready = { isLoading: false, noMore: false, failure: null }
const loading = { ...ready, isLoading: true }
const complete = { ...ready, noMore: true }

/**
 * However late its pages come, the list holds what was requested last (stale replies are dropped),
 * and each page once.
 */
export abstract class ListPager<T, Failure extends PageFailure> {
  readonly content = new Notifier<ListContent<T, Failure>>({
    items: [],
    isOldCopy: false,
    isOutdated: false,
    ...ready,
  })
  private isOutdated = false
  private beginsWithCopy = false
  private nextPage = 1
  private readonly requests = new LatestRequest()
  private answer = Promise.resolve()

  /**
   * `onCopy` takes a stored copy of the first page, where one is of use until the page itself
   * comes. `isWanted` tells whether the list still waits for the page.
   */
  protected abstract requestPage(
    page: number,
    onCopy: OnCopy<readonly T[]>,
    isWanted: () => boolean,
  ): Promise<PageAnswer<readonly T[], Failure>>

  /** Turns an error that a request has thrown into a text for the user. */
  protected abstract failureOf(error: unknown): Failure

  /** Shows an empty, complete list, where there is nothing to request. */
  protected clear(): void {
    this.restart()
    this.show(complete)
  }

  /** Drops pending requests, and shows these items until the first page comes. */
  restart(items: readonly T[] = []): void {
    this.requests.begin()
    this.nextPage = 1
    this.isOutdated = false
    this.beginsWithCopy = false
    this.show(ready, items)
  }

  /** Resolves when the first page has come or failed. */
  getNewData(): Promise<void> {
    return this.load(1, true)
  }

  /** While a page is loading, this waits for that one. */
  getMoreData(): Promise<void> {
    if (this.content.value.isLoading) return this.answer
    const page = this.pageToLoad()
    return this.load(page, page === 1 && this.nextPage === 1)
  }

  /**
   * To be called when the list is about to show something else, such as another filter: the old
   * items stay until the new ones have come or failed.
   */
  protected outdate(): void {
    this.isOutdated = true
    this.nextPage = 1
  }

  protected get items(): readonly T[] {
    return this.content.value.items
  }

  /** Sets the items, for changes that no page brings. */
  protected set items(items: readonly T[]) {
    this.content.value = { ...this.content.value, items }
  }

  /** The number of the page that follows the items of the list. */
  protected pageToLoad(): number {
    return this.nextPage
  }

  /** The items of the list with a new page. */
  protected joined(before: readonly T[], page: readonly T[]): readonly T[] {
    return [...before, ...page]
  }

  /** Whether no page can follow; where this cannot be told, the next one comes empty. */
  protected isLastPage(_page: readonly T[]): boolean {
    return false
  }

  /** A list begins with its first page; what it holds already may also be asked for once more. */
  private load(page: number, begins: boolean): Promise<void> {
    this.answer = this.ask(page, begins)
    return this.answer
  }

  private async ask(page: number, begins: boolean): Promise<void> {
    const isNewest = this.requests.begin()
    // A complete list stays complete until something else has come.
    const noMore = begins && !this.isOutdated && this.items.length > 0 && this.content.value.noMore
    this.show({ ...loading, noMore })
    const showCopy = (copy: readonly T[]) => {
      if (!isNewest() || !copy.length) return
      this.isOutdated = false
      this.show(loading, this.joined([], copy))
    }
    const wantsCopy = begins && (this.isOutdated || !this.items.length)
    const answer = await this.answerFor(page, wantsCopy ? showCopy : undefined, isNewest)
    const { data, failure, outdatedBy } = answer
    if (!isNewest()) return
    const before = this.isOutdated || (data && begins) ? [] : this.items
    this.isOutdated = false
    if (!data) return this.show({ ...ready, noMore, failure }, before)
    if (begins) this.beginsWithCopy = outdatedBy !== undefined
    const items = this.joined(before, data)
    const hasGrown = items.length > before.length
    if (hasGrown) this.nextPage = page + 1
    else if (begins) this.nextPage = 1
    this.show(hasGrown && !this.isLastPage(data) ? ready : complete, items)
  }

  private async answerFor(
    page: number,
    onCopy: OnCopy<readonly T[]>,
    isWanted: () => boolean,
  ): Promise<PageAnswer<readonly T[], Failure>> {
    try {
      const answer = await this.requestPage(page, onCopy, isWanted)
      const isRefresh = page === 1 && !onCopy
      // An old page in place of a new one; elsewhere it is better than none.
      return isRefresh && answer.outdatedBy ? { failure: answer.outdatedBy } : answer
    } catch (error) {
      return { failure: this.failureOf(error) }
    }
  }

  private show(state: ListState<Failure>, items = this.items): void {
    const isOldCopy = this.beginsWithCopy && this.nextPage <= 2 && !state.isLoading
    const isOutdated = this.isOutdated && state.isLoading
    this.content.value = { items, isOldCopy, isOutdated, ...state }
  }
}
