/** The list behind a standard page: a source says only how one page is fetched. */

import { CursorList } from '#app/blocs/cursor_list.ts'
import type { Answer, CursorPage } from '#app/service/network/server_call.ts'

export abstract class PMListDataSource<T> extends CursorList<T> {
  /** The first page, or the one that begins at the cursor that came with the page before. */
  protected abstract loadData(isRefresh: boolean, cursor: string): Promise<Answer<CursorPage<T>>>

  refresh(): Promise<void> {
    return this.getNewData()
  }

  loadMore(): Promise<void> {
    return this.getMoreData()
  }

  protected override requestFrom(cursor: string): Promise<Answer<CursorPage<T>>> {
    return this.loadData(cursor === '', cursor)
  }
}
