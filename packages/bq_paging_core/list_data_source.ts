/** Loads a list page by page; of loads that overlap, only the newest one counts. */

import { type ListModel, PageException } from '#packages/bq_paging_core/list_model.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'

export abstract class ListDataSource<T> {
  private current: ListModel<T> = { state: 'idle', data: [], hasMore: true }
  private readonly models = new Notifier(this.current)
  private transactions = 0
  private readonly loads = new LatestRequest()
  private running: Promise<ListModel<T> | undefined> | undefined

  /** Whether a load that is asked for now would be of no use. */
  protected abstract needSkipLoad(isRefresh: boolean): boolean

  /** The model with the next page, or with the first one alone. */
  protected abstract internalRefreshLoad(isRefresh: boolean): Promise<ListModel<T>>

  get model(): ListModel<T> {
    return this.current
  }

  /** The model, for those who follow it. */
  get modelStream(): Notifier<ListModel<T>> {
    return this.models
  }

  setModel(model: ListModel<T>): void {
    this.current = model
    this.publish()
  }

  /** However often the model is set meanwhile, its followers see only the last one. */
  beginModifyTransaction(modify: () => void): void {
    this.transactions++
    try {
      modify()
    } finally {
      this.transactions--
      this.publish()
    }
  }

  /** Never rejects: a failure stands in the model. */
  refresh(): Promise<ListModel<T> | undefined> {
    return this.load(true)
  }

  /** Never rejects: a failure stands in the model. */
  loadMore(): Promise<ListModel<T> | undefined> {
    return this.load(false)
  }

  private publish() {
    if (this.transactions === 0) this.models.value = this.current
  }

  private load(isRefresh: boolean) {
    if (this.needSkipLoad(isRefresh)) return this.running ?? Promise.resolve(undefined)
    const load = this.runLoad(isRefresh).finally(() => {
      if (this.running === load) this.running = undefined
    })
    this.running = load
    return load
  }

  private async runLoad(isRefresh: boolean): Promise<ListModel<T> | undefined> {
    const isNewest = this.loads.begin()
    this.setModel({ ...this.current, state: 'loading' })
    try {
      const model = { ...(await this.internalRefreshLoad(isRefresh)), state: 'loaded' } as const
      if (isNewest()) this.setModel(model)
      return model
    } catch (error) {
      console.error('a page failed to load:', error)
      const exception = new PageException(error)
      if (isNewest()) this.setModel({ ...this.current, state: 'error', exception })
      return undefined
    }
  }
}
