/** Stands in the place of a `PagedList` without items: on its way, failed, or with nothing in it. */

import type { ReactNode } from 'react'
import type { PagedList } from '#app/blocs/paged_list.ts'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import styles from '#app/widgets/paged_list_placeholder.module.css'
import { unawaited } from '#toolkit/unawaited.ts'
import { useStream } from '#toolkit/use_stream.ts'

export interface PagedListPlaceholderProps<T> {
  list: PagedList<T>
  /** While the first page is on its way. */
  loading: ReactNode
  /** Of what is seen of the page that says that there is nothing, or that it has not come. */
  emptyHeight?: number | undefined
  emptyTitle?: string | undefined
  failedTitle?: string | undefined
  /** In place of the page that says that there is nothing. */
  empty?: ReactNode
  /** In place of the page that says that the first page has not come, and asks for it again. */
  failed?: ReactNode
}

export function PagedListPlaceholder<T>({
  list,
  loading,
  emptyHeight,
  emptyTitle,
  failedTitle,
  empty = <PMEmptyPage type="NoContent" title={emptyTitle} height={emptyHeight} noNavBarOffset />,
  failed,
}: PagedListPlaceholderProps<T>) {
  useStream(list.items)
  const { failure, noMore } = list
  if (failure) {
    return (
      <div className={styles.nothing}>
        {failed ?? (
          <PMEmptyPage
            type={failure.offline ? 'NetworkError' : 'DataError'}
            title={failedTitle}
            height={emptyHeight}
            noNavBarOffset
            onRefresh={() => unawaited(refreshList(list), 'loading a list again')}
          />
        )}
      </div>
    )
  }
  return noMore ? <div className={styles.nothing}>{empty}</div> : loading
}

/** Says why the first page has not come. The page may have said it before, or out of sight. */
export async function refreshList<T>(list: PagedList<T>): Promise<void> {
  await list.getNewData()
  if (list.failure) showQToast(list.failure.message)
}
