/** What the stores of lists have in common whose server tells with each page where the next begins. */

import { PagedList } from '#app/blocs/paged_list.ts'
import type { Answer, CursorPage, OnCopy } from '#app/service/network/server_call.ts'

const lastCursor = 'no_more'

export abstract class CursorList<T> extends PagedList<T> {
  /** Where the page begins that follows a page. */
  private readonly cursors = new WeakMap<readonly T[], string>()
  private cursor = ''

  /** An empty cursor asks for the first page. */
  protected abstract requestFrom(
    cursor: string,
    onCopy?: OnCopy<CursorPage<T>>,
  ): Promise<Answer<CursorPage<T>>>

  protected override async requestPage(page: number, onCopy?: OnCopy<readonly T[]>) {
    const itemsOf = ({ items, pCursor }: CursorPage<T>) => {
      this.cursors.set(items, pCursor)
      return items
    }
    const answer = await this.requestFrom(
      page === 1 ? '' : this.cursor,
      onCopy && ((copy) => onCopy(itemsOf(copy))),
    )
    return answer.failure ? answer : { ...answer, data: itemsOf(answer.data) }
  }

  protected override joined(before: readonly T[], page: readonly T[]) {
    this.cursor = this.cursors.get(page) ?? lastCursor
    return super.joined(before, page)
  }

  protected override isLastPage(): boolean {
    return this.cursor === lastCursor
  }
}
