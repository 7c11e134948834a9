/** The standard page of a list that grows page by page. It asks for the first page itself. */

import { type ReactNode, useEffect } from 'react'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import { PMPageLoading } from '#app/components/standard/standard_loading_widget.tsx'
import type { PMListDataSource } from '#app/components/standard/standard_page_model.ts'
import styles from '#app/components/standard/standard_page_widget.module.css'
import { PagedListFrame } from '#app/widgets/paged_list_frame.tsx'
import type { ListModel } from '#packages/bq_paging_core/index.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface PMPageWidgetProps<T> {
  /** The store of the list. The caller creates and disposes it. */
  dataSource: PMListDataSource<T>
  /** Renders the whole list, not a single item. */
  listBuilder: (model: ListModel<T>) => ReactNode
  colorStyle?: PMWidgetColorStyle
  enableRefresh?: boolean
  enableLoad?: boolean
  /** These views replace the standard ones for their state. */
  errorView?: ReactNode
  emptyView?: ReactNode
  loadingView?: ReactNode
  emptyTitle?: string | undefined
}

export function PMPageWidget<T>({
  dataSource,
  listBuilder,
  colorStyle,
  enableRefresh = true,
  enableLoad = true,
  errorView,
  emptyView,
  loadingView = <PMPageLoading />,
  emptyTitle,
}: PMPageWidgetProps<T>) {
  const model = useNotifier(dataSource.modelStream)
  useEffect(() => unawaited(dataSource.refresh(), 'the first page'), [dataSource])
  return (
    <div className={styles.scroller}>
      <PagedListFrame
        list={dataSource}
        canRefresh={enableRefresh}
        canLoadMore={enableLoad}
        loading={loadingView}
        failed={errorView}
        empty={emptyView}
        emptyTitle={emptyTitle}
        colorStyle={colorStyle}
        noNavBarOffset={false}
      >
        {listBuilder(model)}
      </PagedListFrame>
    </div>
  )
}
