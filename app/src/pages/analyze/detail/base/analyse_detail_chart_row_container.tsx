/** The card of a row with a chart for the last week or month. */

import { Fragment, type ReactNode, useState } from 'react'
import type { AnalyseDetailChartRowDataManager } from '#app/pages/analyze/detail/base/analyse_detail_chart_row_data_manager.ts'
import { AnalyseDetailDataContainer } from '#app/pages/analyze/detail/base/analyse_detail_data_container.tsx'
import { AnalyseDetailDataTitle } from '#app/pages/analyze/detail/base/analyse_detail_data_title.tsx'
import {
  AnalyseDetailDateSwitch,
  type AnalyseDetailDateSwitchType,
} from '#app/pages/analyze/detail/base/analyse_detail_date_switch.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

/** The properties of each row with a chart. */
export interface ChartRowProps<T> {
  manager: AnalyseDetailChartRowDataManager<T>
}

interface AnalyseDetailChartRowContainerProps<T> extends ChartRowProps<T> {
  title: string
  /** The height of the whole card, including 44 pixels for its head. */
  height: number
  /** Whether the card may grow with its data. */
  grows?: boolean
  /** Renders the data of a period, which are always the same object for the same period. */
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
      {/* A new chart for each period, so that a tap on the old one does not reach it. */}
      {(data) => <Fragment key={period}>{children(data)}</Fragment>}
    </AnalyseDetailDataContainer>
  )
}
