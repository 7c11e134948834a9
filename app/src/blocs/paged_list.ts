/** The base of all lists whose pages come from the server. */

import { type ServerFailure, serverFault } from '#app/service/network/server_call.ts'
import * as QLog from '#app/utils/q_log.ts'
import { ListDataSource, type ListContent as PagedContent } from '#packages/bq_paging_core/index.ts'

export type ListContent<T> = PagedContent<T, ServerFailure>

export abstract class PagedList<T> extends ListDataSource<T, ServerFailure> {
  /** For a failed list without items. */
  tryAgain(): Promise<void> {
    return this.getNewData()
  }

  protected override failureOf(error: unknown): ServerFailure {
    QLog.e(`a page cannot be asked for: ${error}`)
    return serverFault
  }
}
