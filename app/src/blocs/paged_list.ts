/** What the stores of lists that come in numbered pages have in common. */

import { BehaviorSubject } from 'rxjs'
import * as QLog from '#app/utils/q_log.ts'

/** However late its pages come, the list holds what was asked for last, and each page once. */
export abstract class PagedList<T> {
  /** Published after each answer, also where that has changed nothing. */
  readonly items = new BehaviorSubject<readonly T[]>([])
  isLoading = false
  /**
   * The last answer has brought nothing. Whoever asks for more all the same asks for that page again.
   * A list without items is known to be empty only when this is set.
   */
  noMore = false
  private nextPage = 1
  private question = 0
  private answer = Promise.resolve()

  /** Null where no page has come; the list then stays as it is. */
  protected abstract requestPage(page: number): Promise<readonly T[] | null>

  /** Forgets what is on its way. Until the first page comes, the list is what is given here. */
  restart(items: readonly T[] = []): void {
    this.question++
    this.isLoading = false
    this.noMore = false
    this.nextPage = 1
    this.items.next(items)
  }

  /** Fulfils when the first page has come or failed. */
  getNewData(): Promise<void> {
    return this.load(1)
  }

  /** While a page is on its way, this waits for that one. */
  getMoreData(): Promise<void> {
    return this.isLoading ? this.answer : this.load(this.nextPage)
  }

  private load(page: number): Promise<void> {
    this.answer = this.ask(page)
    return this.answer
  }

  private async ask(page: number): Promise<void> {
    const question = ++this.question
    this.isLoading = true
    const items = await this.requestPage(page).catch((error) => {
      QLog.e(`a page cannot be read: ${error}`)
      return null
    })
    if (question !== this.question) return
    this.isLoading = false
    this.noMore = !items?.length
    if (items) this.nextPage = items.length ? page + 1 : page
    const before = items && page === 1 ? [] : this.items.value
    this.items.next([...before, ...(items ?? [])])
  }
}
