/** The base of lists whose server sends a cursor to the next page with each page. */

import { PagedList } from '#app/blocs/paged_list.ts'
import type { Answer, CursorPage, OnCopy } from '#app/service/network/server_call.ts'

const lastCursor = 'no_more'

export abstract class CursorList<
  T,
  Page extends CursorPage<T> = CursorPage<T>,
> extends PagedList<T> {
  private readonly pages = new WeakMap<readonly T[], Page>()
  private cursor = ''

  /** An empty cursor asks for the first page. */
  protected abstract requestFrom(cursor: string, onCopy?: OnCopy<Page>): Promise<Answer<Page>>

  /** Called with each page just before it is added to the list. */
  protected take(_page: Page): void {}

  /** Does nothing after the last page, which has no cursor. */
  override async getMoreData(): Promise<void> {
    if (!this.content.value.noMore) await super.getMoreData()
  }

  protected override async requestPage(page: number, onCopy?: OnCopy<readonly T[]>) {
    const itemsOf = (answered: Page) => {
      this.pages.set(answered.items, answered)
      return answered.items
    }
    const answer = await this.requestFrom(
      page === 1 ? '' : this.cursor,
      onCopy && ((copy) => onCopy(itemsOf(copy))),
    )
    return answer.failure ? answer : { ...answer, data: itemsOf(answer.data) }
  }

  protected override joined(before: readonly T[], items: readonly T[]) {
    const page = this.pages.get(items)
    this.cursor = page?.pCursor ?? lastCursor
    if (page) this.take(page)
    return super.joined(before, items)
  }

  protected override isLastPage(): boolean {
    return this.cursor === lastCursor
  }
}
