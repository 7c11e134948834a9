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
    const { data: items = [], hasMore, cursor = 'no_more' } = answer.data
    return { ...answer, data: { items, pCursor: hasMore ? cursor : 'no_more' } }
  }
}
