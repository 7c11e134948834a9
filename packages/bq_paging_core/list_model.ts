/** A list and its state in one value, for views of the list as a whole. */

import type { ListContent, PageFailure } from '#packages/bq_paging_core/list_pager.ts'

export type PageState = 'idle' | 'loading' | 'loaded' | 'error'

export interface ListModel<T, Failure extends PageFailure = PageFailure> {
  readonly state: PageState
  readonly data: readonly T[]
  readonly hasMore: boolean
  /** Why the last load has failed. */
  readonly exception: PageException<Failure> | null
}

/** The response to the request for one page. */
export interface ListResponse<T> {
  readonly data?: readonly T[]
  readonly hasMore: boolean
  /** Where the next page begins. Without it none follows. */
  readonly cursor?: string
}

export class PageException<Failure extends PageFailure> extends Error {
  override readonly name = 'PageException'

  constructor(readonly exception: Failure) {
    super(`PageException( exception: ${exception.message})`)
  }
}

export function modelOf<T, Failure extends PageFailure>(
  content: ListContent<T, Failure>,
): ListModel<T, Failure> {
  const { items: data, noMore, failure } = content
  const exception = failure && new PageException(failure)
  return { state: stateOf(content), data, hasMore: !noMore, exception }
}

function stateOf({ items, isLoading, noMore, failure }: ListContent<unknown, unknown>): PageState {
  if (isLoading) return 'loading'
  if (failure) return 'error'
  // A list that has loaded nothing is complete.
  return items.length > 0 || noMore ? 'loaded' : 'idle'
}
