/*
 * Compares an ad with its industry on one radar chart, with a spoke for each behaviour that both
 * sides have. The groups of each side are flattened into one list, cut to the shorter length and
 * paired by place; the names are not compared. The controller is built once for each data object,
 * and an empty view replaces the chart if no pair is left.
 */
import { useMemo } from 'react'
import type { BehaviorData, BehaviorGroup } from '#app/model/radar_behavior_data.ts'
import { REGULAR } from '#app/pages/analyze/detail/row/chart_typefaces.ts'
import styles from '#app/pages/analyze/detail/row/radar/analysis_radar_chart.module.css'
import { useLoadedFonts } from '#app/pages/analyze/detail/row/use_loaded_fonts.ts'
import { ViewStateEmpty } from '#app/widgets/view_state_widget.tsx'
import {
  ChartData,
  RadarChart,
  RadarChartController,
  RadarDataSet,
} from '#packages/plumo_my_chart/index.ts'

/**
 * The end of the scale; higher scores are drawn at the rim.
 */
const maxScore = 10
/** The height of the legend below the chart, in pixels. */
const legendHeight = 16

/** The radar chart of an ad's scores and those of its industry. */
export function AnalysisRadarChart({ data }: { data: BehaviorData }) {
  // The controller must stay the same between renders, because useLoadedFonts listens anew
  // whenever it gets another one.
  const chart = useMemo(() => createRadarChart(data), [data])
  useLoadedFonts(chart)
  const canCompare = chart.data.entryCount > 0
  return (
    <div className={styles.chart}>
      {canCompare ? <RadarChart controller={chart} label="行业均值、本素材" /> : <ViewStateEmpty />}
    </div>
  )
}

function createRadarChart({ industryBehaviorGroups, myBehaviorGroups }: BehaviorData) {
  const industry = behaviorsOf(industryBehaviorGroups)
  const mine = behaviorsOf(myBehaviorGroups)
  // Both data sets need the same number of entries, one for each spoke. With 6 industry behaviours
  // and 12 of the ad, the last 6 of the ad are not drawn.
  const count = Math.min(industry.length, mine.length)
  // Scores are held between 0 and 10, so 11.5 becomes 10 and the shape stays within the web.
  const scoresOf = (behaviors: typeof mine) =>
    behaviors.slice(0, count).map(({ score }) => Math.min(maxScore, Math.max(0, score)))
  const data = new ChartData([
    buildRadarDataSet(scoresOf(industry), '行业均值', '#9c9c9c', 0.5),
    buildRadarDataSet(scoresOf(mine), '本素材', '#007aff', 1),
  ])
  const controller = new RadarChartController(data, legendHeight)
  const { xAxis, yAxis, legend } = controller

  xAxis.textSize = 9
  xAxis.textColor = '#222'
  xAxis.typeface = REGULAR
  // Spokes are numbered like the flattened list of the ad, so the index finds the name directly.
  xAxis.valueFormatter = (spoke) => mine[spoke]?.behaviorName ?? ''

  // A fixed range keeps the charts of different ads comparable; it does not adapt to the scores.
  yAxis.setAxisMinimum(0)
  yAxis.setAxisMaximum(maxScore)
  yAxis.setLabelCount(5, true)
  yAxis.drawLabels = false

  legend.horizontalAlignment = 'CENTER'
  legend.xOffset = 0
  legend.drawInside = true
  legend.shape = 'CIRCLE'
  legend.formSize = 6
  legend.legendMargin = legendHeight
  legend.xEntrySpace = 8
  legend.textColor = '#9c9c9c'
  legend.typeface = REGULAR
  return controller
}

function buildRadarDataSet(
  scores: readonly number[],
  label: string,
  color: string,
  lineWidth: number,
): RadarDataSet {
  const dataSet = new RadarDataSet(scores, label)
  dataSet.colors = [color]
  dataSet.lineWidth = lineWidth
  dataSet.drawFilled = true
  dataSet.fillColor = color
  // The two areas overlap, so the fill is faint enough for the outline below to show through.
  dataSet.fillAlpha = 0.1
  dataSet.drawValues = false
  return dataSet
}

/**
 * The borders between groups disappear here, so both sides must send their behaviours in the same
 * order for the pairs to match.
 */
const behaviorsOf = (groups: readonly BehaviorGroup[]) =>
  groups.flatMap(({ behaviorInfos }) => behaviorInfos)
