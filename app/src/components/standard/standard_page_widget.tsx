/** The standard page of a list that grows page by page. It asks for the first page itself. */

import { type ReactNode, useEffect } from 'react'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import { PMPageLoading } from '#app/components/standard/standard_loading_widget.tsx'
import type { PMListDataSource } from '#app/components/standard/standard_page_model.ts'
import styles from '#app/components/standard/standard_page_widget.module.css'
import { PagedListView } from '#app/widgets/paged_list_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'
import type { WindowedListProps } from '#toolkit/windowed_list.tsx'

interface PMPageWidgetProps<T extends object> extends Omit<WindowedListProps<T>, 'items'> {
  /** Belongs to the caller. */
  dataSource: PMListDataSource<T>
  colorStyle?: PMWidgetColorStyle
  enableRefresh?: boolean
  enableLoad?: boolean
  /** Each takes the place of the standard view for its state. */
  errorView?: ReactNode
  emptyView?: ReactNode
  loadingView?: ReactNode
  emptyTitle?: string
}

export function PMPageWidget<T extends object>({
  dataSource,
  enableRefresh = true,
  enableLoad = true,
  errorView,
  emptyView,
  loadingView = <PMPageLoading />,
  ...settings
}: PMPageWidgetProps<T>) {
  useEffect(() => unawaited(dataSource.refresh(), 'the first page'), [dataSource])
  return (
    <div className={styles.scroller}>
      <PagedListView
        list={dataSource}
        canRefresh={enableRefresh}
        canLoadMore={enableLoad}
        failed={errorView}
        empty={emptyView}
        loading={loadingView}
        noNavBarOffset={false}
        {...settings}
      />
    </div>
  )
}
