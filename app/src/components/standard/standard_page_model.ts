/** The store of a standard list page. A subclass only says how one page is fetched. */

import { CursorList } from '#app/blocs/cursor_list.ts'
import type { Answer, CursorPage } from '#app/service/network/server_call.ts'
import type { ListResponse } from '#packages/bq_paging_core/index.ts'

export abstract class PMListDataSource<T> extends CursorList<T> {
  /** Fetches the page at the cursor that came with the previous page, or the first one. */
  protected abstract loadData(isRefresh: boolean, cursor: string): Promise<Answer<ListResponse<T>>>

  protected override async requestFrom(from: string): Promise<Answer<CursorPage<T>>> {
    const answer = await this.loadData(from === '', from)
    if (answer.failure) return answer
    const { data: items = [], hasMore, cursor } = answer.data
    // A source without cursors counts its pages itself, until one is empty.
    const next = cursor ?? (items.length > 0 ? `${from}+` : 'no_more')
    return { ...answer, data: { items, pCursor: hasMore ? next : 'no_more' } }
  }
}
