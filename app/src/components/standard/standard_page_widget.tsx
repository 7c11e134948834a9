/** The standard page of a list that grows page by page. */

import { type ReactNode, useEffect } from 'react'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import { PMEmptyPage } from '#app/components/standard/standard_empty_page_widget.tsx'
import { PMPageLoading } from '#app/components/standard/standard_loading_widget.tsx'
import type { PMListDataSource } from '#app/components/standard/standard_page_model.ts'
import styles from '#app/components/standard/standard_page_widget.module.css'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { userTextOf } from '#app/service/network/server_call.ts'
import { QClassicalFooter } from '#app/widgets/qrefresh/qrefresh_footer.tsx'
import { QClassicalHeader } from '#app/widgets/qrefresh/qrefresh_header.tsx'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import type { ListModel } from '#packages/bq_paging_core/index.ts'
import { PageContainer, page2PageType } from '#packages/bq_paging_ui/index.ts'
import { NetworkError } from '#packages/plumo_network/index.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface PMPageWidgetProps<T> {
  /** Belongs to the caller. The page asks it for the first page. */
  dataSource: PMListDataSource<T>
  /** The whole list, not one item of it. */
  listBuilder: (model: ListModel<T>) => ReactNode
  colorStyle?: PMWidgetColorStyle
  enableRefresh?: boolean
  enableLoad?: boolean
  /** Each takes the place of the standard view for its state. */
  errorView?: ReactNode
  emptyView?: ReactNode
  loadingView?: ReactNode
  emptyTitle?: string | undefined
}

export function PMPageWidget<T>({
  dataSource,
  listBuilder,
  colorStyle = 'White',
  enableRefresh = true,
  enableLoad = true,
  errorView,
  emptyView,
  loadingView,
  emptyTitle,
}: PMPageWidgetProps<T>) {
  const model = useNotifier(dataSource.modelStream)
  const area = useRefresh()
  const refresh = async () => {
    await dataSource.refresh()
    const { state, exception } = dataSource.model
    if (state === 'error') showQToast(userTextOf(exception?.exception))
  }
  useEffect(() => unawaited(dataSource.refresh(), 'the first page'), [dataSource])
  return (
    <PageContainer
      type={page2PageType(model)}
      content={
        <div className={styles.scroller}>
          <div ref={area.attach}>
            {enableRefresh && <QClassicalHeader area={area} onRefresh={refresh} />}
            {listBuilder(model)}
            {enableLoad && (
              <QClassicalFooter
                area={area}
                onLoad={() => dataSource.loadMore()}
                noMore={!model.hasMore}
                hasFailed={model.state === 'error'}
                enableInfiniteLoad={false}
              />
            )}
          </div>
        </div>
      }
      error={
        errorView ?? (
          <PMEmptyPage
            type={isServerFault(model) ? 'DataError' : 'NetworkError'}
            colorStyle={colorStyle}
            onRefresh={() => unawaited(refresh(), 'asking for the first page again')}
          />
        )
      }
      empty={
        emptyView ?? <PMEmptyPage type="NoContent" colorStyle={colorStyle} title={emptyTitle} />
      }
      loading={loadingView ?? <PMPageLoading />}
    />
  )
}

/** Whoever has a network is not told to look after it. */
const isServerFault = ({ exception }: ListModel<unknown>) =>
  exception?.exception instanceof NetworkError && exception.exception.code !== -1
