/**
 * Shows a `PagedList` in any scroller: its cards with what loads more behind them, or what stands in
 * their place while there are none. Whoever shows it asks for the first page.
 */

import { type ReactNode, useEffect } from 'react'
import type { PagedList } from '#app/blocs/paged_list.ts'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import styles from '#app/widgets/paged_list_view.module.css'
import { QClassicalFooter } from '#app/widgets/qrefresh/qrefresh_footer.tsx'
import { QClassicalHeader } from '#app/widgets/qrefresh/qrefresh_header.tsx'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { useStream } from '#toolkit/use_stream.ts'
import { WindowedList, type WindowedListProps } from '#toolkit/windowed_list.tsx'

interface PagedListViewProps<T extends object> extends Omit<WindowedListProps<T>, 'items'> {
  list: PagedList<T>
  /** Stands before all others. */
  firstCard?: T | undefined
  /** While the first page is on its way. */
  loading: ReactNode
  /** Of what is seen of the page that says that there is nothing, or that it has not come. */
  emptyHeight?: number
  emptyTitle?: string
  failedTitle?: string
  /** In place of the page that says that there is nothing. */
  empty?: ReactNode
  /** In place of the page that says that the first page has not come, and asks for it again. */
  failed?: ReactNode
  /** Whether a pull at the beginning asks for the first page again. */
  canRefresh?: boolean
  noMoreText?: string
  /** Loads also when the end comes near. */
  enableInfiniteLoad?: boolean
}

export function PagedListView<T extends object>({
  list,
  firstCard,
  loading,
  emptyHeight,
  emptyTitle,
  failedTitle,
  empty = <PMEmptyPage type="NoContent" title={emptyTitle} height={emptyHeight} noNavBarOffset />,
  failed,
  canRefresh = false,
  noMoreText,
  enableInfiniteLoad = false,
  ...cardSettings
}: PagedListViewProps<T>) {
  const items = useStream(list.items)
  const area = useRefresh()
  const cards = firstCard ? [firstCard, ...items] : items
  const { failure, noMore, isLoading } = list

  useEffect(() => {
    if (items.length && !failure && !noMore && !isLoading) area.fillScreen()
  })

  const refresh = async () => {
    await list.getNewData()
    // The footer says so, too, but nobody sees it from here.
    if (list.failure) showQToast(list.failure.message)
  }
  if (cards.length) {
    return (
      <div ref={area.attach}>
        {canRefresh && <QClassicalHeader area={area} onRefresh={refresh} />}
        <WindowedList items={cards} {...cardSettings} />
        <QClassicalFooter
          area={area}
          onLoad={() => list.getMoreData()}
          noMore={noMore}
          hasFailed={failure !== null}
          {...(noMoreText !== undefined && { noMoreText })}
          enableInfiniteLoad={enableInfiniteLoad}
        />
      </div>
    )
  }
  if (failure) {
    return (
      <div className={styles.nothing}>
        {failed ?? (
          <PMEmptyPage
            type={failure.offline ? 'NetworkError' : 'DataError'}
            title={failedTitle}
            height={emptyHeight}
            noNavBarOffset
            onRefresh={() => unawaited(list.getNewData(), 'loading a list again')}
          />
        )}
      </div>
    )
  }
  return noMore ? <div className={styles.nothing}>{empty}</div> : loading
}
