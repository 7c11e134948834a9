/** The ranges of the two y axes in the line chart. */

import type { AssetsEffectInfo } from '#app/model/assets_effect_info.ts'

/** Written out, since sums of 0.1 have rounding errors. */
const percentages = [0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 1]

/** The maximum of the left axis, which belongs to the ratios: a round percentage. */
export function loadMaxPercentage(shown: readonly AssetsEffectInfo[]): number {
  const max = Math.max(0, ...valuesOf(shown, 1))
  return percentages.find((percentage) => percentage >= max) ?? max
}

/** The maximum of the right axis, which belongs to the counts. */
export const loadMaxCount = (shown: readonly AssetsEffectInfo[]): number =>
  Math.max(10, ...valuesOf(shown, 2))

const valuesOf = (infos: readonly AssetsEffectInfo[], unitType: number) =>
  infos
    .filter((info) => info.unitType === unitType)
    .flatMap(({ indicatorDots }) => indicatorDots.flatMap(({ y }) => y ?? []))
