/** The card with the use of an ad: numbers by kind, and the five best of each kind. */

import { useEffect, useRef, useState } from 'react'
import { AnalyseDetailDataContainer } from '#app/pages/analyze/detail/base/analyse_detail_data_container.tsx'
import { AnalyseDetailDataTitle } from '#app/pages/analyze/detail/base/analyse_detail_data_title.tsx'
import {
  AnalyseDetailDateSwitch,
  type AnalyseDetailDateSwitchType,
} from '#app/pages/analyze/detail/base/analyse_detail_date_switch.tsx'
import { AnalyseDetailDataListTab } from '#app/pages/analyze/detail/row/tab/analyse_detail_data_list_tab.tsx'
import { AnalyseDetailTabItem } from '#app/pages/analyze/detail/row/tab/analyse_detail_tab_item.tsx'
import styles from '#app/pages/analyze/detail/row/tab/analyse_detail_tab_row.module.css'
import {
  AnalyseDetailTabRowDataManager,
  coverKind,
  topOf,
} from '#app/pages/analyze/detail/row/tab/analyse_detail_tab_row_data_manager.ts'
import { ViewStateEmpty } from '#app/widgets/view_state_widget.tsx'
import { drawEach } from '#toolkit/draw_each.tsx'
import type { ServerId } from '#toolkit/json_reader.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const title = '资产利用率'
/** The height with a list of five, in pixels, which most ads have. */
const usualHeight = 648
/** The height without a list. */
const emptyHeight = 372
/**
 * Stands in for a list when the server answers that nothing uses the ad: the card then shows its
 * empty view and does not wait for a list that is never requested.
 */
const nothing = { data: { optimals: [] } }

/**
 * The manager holds all loaded data, while the selected period and kind live here and only pick
 * one of its lists. Since the manager loads every list in advance, switching a tab or period sends
 * no request.
 */
export function AnalyseDetailTabRow({ photoId }: { photoId: ServerId }) {
  // Created once and kept between renders, so it stays with the photoId of the first one.
  const [manager] = useState(() => new AnalyseDetailTabRowDataManager(photoId))
  const uses = useNotifier(manager.uses)
  const [period, setPeriod] = useState<AnalyseDetailDateSwitchType>('week')
  // An index into kinds; the manager uses the same index in the keys of its lists.
  const [kind, setKind] = useState(0)
  const row = useRef<HTMLDivElement>(null)
  // The least height of the outer element, not the height of the card within it.
  const [height, setHeight] = useState(usualHeight)
  /** Keeps the height of the card: if the page became shorter, it would scroll under the finger. */
  const keepHeight = () => setHeight(row.current?.offsetHeight ?? height)
  // Runs once after mounting, as the manager does not change. Failures reach the user through the
  // answer in uses.
  useEffect(() => unawaited(manager.loadData(), 'loading what uses an ad'), [manager])

  const { counts } = uses
  // Empty while the counts are loading, after a failure, and if nothing uses the ad; the header
  // then has no tabs.
  const kinds = counts?.data ?? []
  const kindName = kinds[kind]?.name ?? ''
  const isUsed = kinds.length > 0
  // With counts, this is the selected list, or null while that is loading. An empty list of counts
  // gives the empty answer above. Otherwise the counts themselves are passed on: null while they
  // load, or their failure.
  const answer = isUsed ? topOf(uses, period, kind) : counts?.data ? nothing : counts
  const hasList = !!answer?.data?.optimals.length
  // A failure or an empty answer gets 372 pixels. While the answer is null the card takes 648, so
  // that it need not jump when five items arrive.
  const cardHeight = hasList ? 0 : answer ? emptyHeight : usualHeight
  // If the counts are there, only the selected list is requested again and the others stay.
  // Without them everything starts over, since the lists depend on the counts.
  const refresh = () => (isUsed ? manager.preLoadData(period, kind) : manager.loadData())
  return (
    <div ref={row} style={{ minHeight: height }}>
      <AnalyseDetailDataContainer
        title={title}
        height={cardHeight}
        grows
        header={
          <>
            <AnalyseDetailDataTitle title={title} />
            {isUsed && (
              <>
                <AnalyseDetailDataListTab
                  kinds={kinds}
                  kind={kind}
                  onTabChanged={(next) => {
                    // Measures the card while the old list is still in the page. The measured
                    // element includes its own least height, so switching to a shorter list does
                    // not shrink it.
                    keepHeight()
                    setKind(next)
                  }}
                />
                <div className={styles.period}>
                  TOP5{kindName}
                  <AnalyseDetailDateSwitch
                    type={period}
                    onChanged={(next) => {
                      // The lists of the week and the month can differ in length, so this switch
                      // needs the same care as the tabs.
                      keepHeight()
                      setPeriod(next)
                    }}
                  />
                </div>
              </>
            )}
          </>
        }
        onRefresh={refresh}
        answer={answer}
      >
        {({ optimals }) =>
          optimals.length > 0 ? (
            <ol className={styles.list}>
              {drawEach(optimals, (optimal) => (
                <li>
                  <AnalyseDetailTabItem
                    idTitle={`${kindName}ID`}
                    isCover={kind === coverKind}
                    optimal={optimal}
                  />
                </li>
              ))}
            </ol>
          ) : (
            <ViewStateEmpty />
          )
        }
      </AnalyseDetailDataContainer>
    </div>
  )
}
