/**
 * Shows a `PagedList` in any scroller: its cards with what loads more behind them, or what stands in
 * their place while there are none. Whoever shows it asks for the first page.
 */

import { useEffect } from 'react'
import { tellFailure } from '#app/components/standard/failure_page.tsx'
import { useLoadAgain } from '#app/components/standard/use_load_again.ts'
import {
  PagedListPlaceholder,
  type PagedListPlaceholderProps,
  refreshList,
} from '#app/widgets/paged_list_placeholder.tsx'
import { QClassicalFooter } from '#app/widgets/qrefresh/qrefresh_footer.tsx'
import { QClassicalHeader } from '#app/widgets/qrefresh/qrefresh_header.tsx'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { WindowedList, type WindowedListProps } from '#toolkit/windowed_list.tsx'

type PagedListViewProps<T extends object> = Omit<WindowedListProps<T>, 'items'> &
  PagedListPlaceholderProps<T> & {
    /** Stands before all others. */
    firstCard?: T | undefined
    /** Whether a pull at the beginning asks for the first page again. */
    canRefresh?: boolean
    canLoadMore?: boolean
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
  colorStyle,
  noNavBarOffset,
  empty,
  failed,
  canRefresh = false,
  canLoadMore = true,
  noMoreText,
  enableInfiniteLoad = false,
  ...cardSettings
}: PagedListViewProps<T>) {
  const { items, failure, noMore, isLoading, isOldCopy } = useNotifier(list.content)
  const area = useRefresh()
  const cards = firstCard ? [firstCard, ...items] : items

  useLoadAgain(
    isOldCopy,
    () => area.inSight(),
    () => list.getNewData(),
  )
  useEffect(() => {
    if (items.length && !failure && !noMore && !isLoading) area.fillScreen()
  })

  if (!cards.length) {
    const titles = { emptyTitle, failedTitle }
    const look = { colorStyle, noNavBarOffset, emptyHeight }
    return <PagedListPlaceholder {...{ list, loading, empty, failed }} {...titles} {...look} />
  }
  return (
    <div ref={area.attach}>
      {canRefresh && (
        <QClassicalHeader area={area} onRefresh={() => tellFailure(refreshList(list))} />
      )}
      <WindowedList items={cards} {...cardSettings} />
      {canLoadMore && (
        <QClassicalFooter
          area={area}
          onLoad={() => list.getMoreData()}
          noMore={noMore}
          hasFailed={failure !== null}
          noMoreText={noMoreText}
          enableInfiniteLoad={enableInfiniteLoad}
        />
      )}
    </div>
  )
}
