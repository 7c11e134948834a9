/** The data behind a standard list page: a source says only how one page is fetched. */

import {
  ListDataSource,
  type ListModel,
  type ListResponse,
} from '#packages/bq_paging_core/index.ts'

export abstract class PMListDataSource<T> extends ListDataSource<T> {
  /**
   * Fetches the first page, or the one that begins at the cursor that came with the page before.
   * Throws where that fails.
   */
  protected abstract loadData(isRefresh: boolean, cursor: string): Promise<ListResponse<T>>

  protected override needSkipLoad(isRefresh: boolean): boolean {
    return !isRefresh && (!this.model.hasMore || this.model.state === 'loading')
  }

  protected override async internalRefreshLoad(isRefresh: boolean): Promise<ListModel<T>> {
    const from = isRefresh ? '' : (this.model.cursor ?? '')
    const { data = [], hasMore, cursor } = await this.loadData(isRefresh, from)
    const before = isRefresh ? [] : this.model.data
    return { ...this.model, data: [...before, ...data], hasMore, cursor }
  }
}
