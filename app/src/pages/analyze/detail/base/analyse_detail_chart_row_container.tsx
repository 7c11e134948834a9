/** The card of a row that shows the same chart of the last week or month. */

import { Fragment, type ReactNode, useState } from 'react'
import type { AnalyseDetailChartRowDataManager } from '#app/pages/analyze/detail/base/analyse_detail_chart_row_data_manager.ts'
import { AnalyseDetailDataContainer } from '#app/pages/analyze/detail/base/analyse_detail_data_container.tsx'
import { AnalyseDetailDataTitle } from '#app/pages/analyze/detail/base/analyse_detail_data_title.tsx'
import {
  AnalyseDetailDateSwitch,
  type AnalyseDetailDateSwitchType,
} from '#app/pages/analyze/detail/base/analyse_detail_date_switch.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

/** What the page gives to each row with a chart. */
export interface ChartRowProps<T> {
  manager: AnalyseDetailChartRowDataManager<T>
}

interface AnalyseDetailChartRowContainerProps<T> extends ChartRowProps<T> {
  title: string
  /** Of the whole card, the head of 44 included. */
  height: number
  /** Higher where its data needs it. */
  grows?: boolean
  /** Draws the data of a period: always the same object for the same period. */
  children: (data: T) => ReactNode
}

export function AnalyseDetailChartRowContainer<T>({
  manager,
  title,
  height,
  grows = false,
  children,
}: AnalyseDetailChartRowContainerProps<T>) {
  const [period, setPeriod] = useState<AnalyseDetailDateSwitchType>('week')
  const answer = useNotifier(manager.answers)[period]
  return (
    <AnalyseDetailDataContainer
      title={title}
      height={height}
      grows={grows}
      header={
        <AnalyseDetailDataTitle title={title}>
          <AnalyseDetailDateSwitch type={period} onChanged={setPeriod} />
        </AnalyseDetailDataTitle>
      }
      answer={answer}
      onRefresh={() => manager.preLoadData(period)}
    >
      {/* With another period comes another chart: a tap on the first one must not reach it. */}
      {(data) => <Fragment key={period}>{children(data)}</Fragment>}
    </AnalyseDetailDataContainer>
  )
}
