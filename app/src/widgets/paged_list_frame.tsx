/**
 * The parts around the items of a `PagedList` in any scroller: header, footer, and placeholders
 * while the list is empty. The owner of the list loads its first page.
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
import { ReplacedItems } from '#app/widgets/replaced_items.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

export interface PagedListFrameProps<T> extends PagedListPlaceholderProps<T> {
  canLoadMore?: boolean
  noMoreText?: string
  /** Whether the next page loads as soon as the end comes near. */
  enableInfiniteLoad?: boolean
}

export function PagedListFrame<T>({
  canLoadMore = true,
  noMoreText,
  enableInfiniteLoad = false,
  children,
  ...placeholder
}: PagedListFrameProps<T>) {
  const { list, canRefresh = false } = placeholder
  const { items, failure, noMore, isLoading, isOldCopy, isOutdated } = useNotifier(list.content)
  const area = useRefresh()

  useLoadAgain(
    isOldCopy,
    () => area.inSight(),
    () => list.getNewData(),
  )
  useEffect(() => {
    if (items.length && !failure && !noMore && !isLoading) area.fillScreen()
  })

  return (
    <PagedListPlaceholder {...placeholder}>
      <div ref={area.attach}>
        {canRefresh && (
          <QClassicalHeader area={area} onRefresh={() => tellFailure(refreshList(list))} />
        )}
        <ReplacedItems isOutdated={isOutdated}>{children}</ReplacedItems>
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
    </PagedListPlaceholder>
  )
}
