/** Which values the two y axes of the effect chart span. */

import type { AssetsEffectInfo } from '#app/model/assets_effect_info.ts'
import { wan } from '#app/pages/analyze/detail/row/line/axis_formatters.ts'

/** Written out: summed up, the eighth would be less than 0.8. */
const percentages = [0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 1]

/** Ratios share the left axis, from 0 to a round percentage. */
export function loadMaxPercentage(shown: readonly AssetsEffectInfo[]): number {
  const max = Math.max(0, ...valuesOf(shown, 1))
  return percentages.find((percentage) => percentage >= max) ?? max
}

/** Counts share the right one. It starts at 0 unless all that the chart shows is high. */
export function loadCountRange(
  all: readonly AssetsEffectInfo[],
  shown: readonly AssetsEffectInfo[],
) {
  const counts = valuesOf(shown, 2)
  const max = Math.max(10, ...counts)
  const min = Math.min(all[0]?.indicatorDots[0]?.y ?? 0, ...counts)
  return { min: min > wan && min < max ? min : 0, max }
}

const valuesOf = (infos: readonly AssetsEffectInfo[], unitType: number) =>
  infos
    .filter((info) => info.unitType === unitType)
    .flatMap(({ indicatorDots }) => indicatorDots.flatMap(({ y }) => y ?? []))
