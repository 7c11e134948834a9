/** The materials of an account with their indicators. A tap on the title of a column sorts them. */

import { useCallback, useEffect, useEffectEvent, useMemo } from 'react'
import { type Outcome, tellFailure } from '#app/components/standard/failure_page.tsx'
import type { AnalyzePageBloc, SortOrder } from '#app/pages/analyze/bloc/analyze_page_bloc.ts'
import type { AssetIndicator, AssetListItem } from '#app/pages/analyze/model/asset_list_item.ts'
import styles from '#app/pages/analyze/widget/analyze_data_table.module.css'
import { AnalyzeItemSkeleton } from '#app/pages/analyze/widget/analyze_skeleton.tsx'
import { type IndicatorColumn, MaterialRow } from '#app/pages/analyze/widget/material_row.tsx'
import { FlowStickyHeadersTable } from '#app/pages/analyze/widget/table_flow_headers.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { PagedListPlaceholder } from '#app/widgets/paged_list_placeholder.tsx'
import { QClassicalFooter } from '#app/widgets/qrefresh/qrefresh_footer.tsx'
import { QClassicalHeader } from '#app/widgets/qrefresh/qrefresh_header.tsx'
import { useRefresh } from '#app/widgets/qrefresh/use_refresh.ts'
import { SkeletonList } from '#app/widgets/skeleton/skeleton.tsx'
import { usePageLifecycle } from '#packages/page_lifecycle/index.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Holds no rows of its own. It draws what the bloc's `content` and `order` publish, and its loads
 * go through the bloc, whose notifications then render the table again.
 */
export function AnalyzeDataTable({ materials }: { materials: AnalyzePageBloc }) {
  const { items, failure, noMore, isLoading } = useNotifier(materials.content)
  const order = useNotifier(materials.order)
  const area = useRefresh()
  // The loading promise carries no value, so the failure is read from the content after the
  // promise has settled. Read any earlier, it would still belong to the previous load.
  const outcomeOf = async (loading: Promise<void>): Outcome => {
    await loading
    return materials.content.value.failure
  }
  const refresh = () => tellFailure(outcomeOf(materials.getNewData()), '加载失败')
  const loadMore = () => tellFailure(outcomeOf(materials.getMoreData()), '加载失败')

  /** Loads without showing the refresh header, which would move the rows under the next tap. */
  const ask = useEffectEvent(() => unawaited(refresh(), 'loading the materials'))
  // Loads once when mounted and again whenever the selected filters change. The value that
  // `listen` returns serves as the cleanup. `ask` is an Effect Event, so it stays out of the
  // dependencies and still sees the values of the latest render.
  useEffect(() => {
    ask()
    return materials.filters.selected.listen(ask)
  }, [materials])
  usePageLifecycle({
    // Reloads figures of another day.
    onResume() {
      // An empty list is left to the first load and to the placeholder, and a load that is already
      // running is not doubled.
      if (items.length > 0 && !isLoading && materials.answersOldQuestion()) ask()
    },
  })
  // Without a dependency list this runs after every render, so a page that has just arrived is
  // followed by another look at whether the screen is full. The conditions keep it still while the
  // list is empty, loading, failed or complete.
  useEffect(() => {
    if (items.length > 0 && !failure && !noMore && !isLoading) area.fillScreen()
  })

  const fullest = fullestOf(items)
  // Columns keep the order of the item's own map. On a tie `fullestOf` keeps the earlier item, so
  // a further page without a fuller item leaves this array, and `drawRow` with it, unchanged.
  const columns = useMemo(() => [...(fullest?.indicators.values() ?? [])].map(columnOf), [fullest])
  const drawRow = useCallback(
    (item: AssetListItem) => (
      <MaterialRow item={item} columns={columns} onOpen={() => openMaterial(item, materials)} />
    ),
    [columns, materials],
  )
  // The order must change before the refresh starts, so that the new request can be made with it.
  const sort = (indicatorCode: number) => {
    materials.sortBy(indicatorCode)
    unawaited(refresh(), 'sorting the materials')
  }

  // The footer is left out while there are no rows, since the placeholder then stands for the
  // list. Loading alone does not dim the rows: they must also answer an old question.
  return (
    <FlowStickyHeadersTable
      area={area}
      header={<QClassicalHeader area={area} onRefresh={refresh} />}
      footer={
        items.length > 0 && (
          <QClassicalFooter
            area={area}
            onLoad={loadMore}
            noMore={noMore}
            hasFailed={failure !== null}
            noMoreText="没有更多了哦"
            enableInfiniteLoad={false}
          />
        )
      }
      corner={<div className={styles.corner}>素材基础信息</div>}
      columns={columns.map(({ name, label, width, code }) => ({
        key: name,
        width,
        title: (
          <button
            type="button"
            className={styles.title}
            onClick={() => code !== null && sort(code)}
          >
            {label}
            <img src={imgNoX(sortMark(code, order))} alt="" width={16} height={16} />
          </button>
        ),
      }))}
      rows={items}
      isOutdated={isLoading && materials.answersOldQuestion()}
      placeholder={
        <PagedListPlaceholder
          list={materials}
          loading={
            <div className={styles.loading}>
              <SkeletonList>
                <AnalyzeItemSkeleton />
              </SkeletonList>
            </div>
          }
        />
      }
    >
      {drawRow}
    </FlowStickyHeadersTable>
  )
}

/** The item whose indicators become the columns. Other items may lack some of them. */
const fullestOf = (items: readonly AssetListItem[]) =>
  items.reduce<AssetListItem | undefined>(
    (fullest, item) => (item.indicators.size > (fullest?.indicators.size ?? -1) ? item : fullest),
    undefined,
  )

/**
 * The width grows by 10 for each character after the third: three characters give 78, four give 88
 * and six give 108. `name` is what a row later uses to look up its own indicator.
 */
function columnOf({ name, label, indicatorCode }: AssetIndicator): IndicatorColumn {
  const title = label ?? ''
  return {
    name: name ?? '',
    label: title,
    code: indicatorCode,
    width: 78 + 10 * Math.max(0, title.length - 3),
  }
}

/**
 * At most the columns with the ordered code show a direction. If the order has code 5 and type 1,
 * column 5 gets the descending mark and column 6 the neutral one; another type gives the ascending
 * mark.
 */
function sortMark(code: number | null, order: SortOrder | null) {
  if (!order || order.indicatorCode !== code) return 'ic_table_sort_normal'
  return order.orderType === 1 ? 'ic_table_sort_desc' : 'ic_table_sort_asc'
}

/**
 * The account is read at the moment of the tap, so the page gets the current name, or undefined if
 * there is no account.
 */
function openMaterial({ photoId }: AssetListItem, { account }: AnalyzePageBloc): void {
  const opening = appNavigator.pushWithObjects('plumo://dock/analyseDetail', {
    photoId,
    accountName: account.value?.accountName,
  })
  unawaited(opening, 'opening a material')
}
