/** What a list that grows page by page knows about itself. */

export type PageState = 'idle' | 'loading' | 'loaded' | 'error'

/** Nobody changes one in place: a new state is a new model. */
export interface ListModel<T> {
  readonly state: PageState
  readonly data: readonly T[]
  readonly hasMore: boolean
  /** Where the next page begins, for servers that say so. */
  readonly cursor?: string | undefined
  /** Why the latest failed load failed. */
  readonly exception?: PageException
}

/** One page, as it was fetched. */
export interface ListResponse<T> {
  readonly data?: readonly T[] | undefined
  readonly hasMore: boolean
  readonly cursor?: string | undefined
}

export class PageException extends Error {
  override readonly name = 'PageException'

  constructor(readonly exception: unknown) {
    super(`PageException( exception: ${exception})`)
  }
}
