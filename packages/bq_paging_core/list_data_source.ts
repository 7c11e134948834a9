/** A list that loads page by page, with its model. */

import { type ListModel, modelOf } from '#packages/bq_paging_core/list_model.ts'
import { ListPager, type PageFailure } from '#packages/bq_paging_core/list_pager.ts'
import { Notifier } from '#toolkit/notifier.ts'

export abstract class ListDataSource<T, Failure extends PageFailure> extends ListPager<T, Failure> {
  /** Publishes each new model. */
  readonly modelStream = new Notifier(this.model)

  constructor() {
    super()
    this.content.listen(() => {
      this.modelStream.value = this.model
    })
  }

  get model(): ListModel<T, Failure> {
    return modelOf(this.content.value)
  }

  setModel({ state, data, hasMore, exception }: ListModel<T, Failure>): void {
    this.content.value = {
      ...this.content.value,
      items: data,
      isLoading: state === 'loading',
      noMore: !hasMore || (state === 'loaded' && data.length === 0),
      failure: state === 'error' && exception ? exception.exception : null,
    }
  }

  /** Runs changes of the model as one: listeners get only the last value. */
  beginModifyTransaction(modify: () => void): void {
    this.content.batch(modify)
  }

  /** Resolves when the first page has come or failed; the model tells which. */
  refresh(): Promise<void> {
    return this.getNewData()
  }

  /** Resolves when the next page has come or failed. While a page is loading, this waits for that one. */
  loadMore(): Promise<void> {
    return this.getMoreData()
  }
}
