/** How far the two y axes of the effect chart reach. */

import type { AssetsEffectInfo } from '#app/model/assets_effect_info.ts'

/** Written out: summed up, the eighth would be less than 0.8. */
const percentages = [0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 1]

/** Ratios share the left axis, from 0 to a round percentage. */
export function loadMaxPercentage(shown: readonly AssetsEffectInfo[]): number {
  const max = Math.max(0, ...valuesOf(shown, 1))
  return percentages.find((percentage) => percentage >= max) ?? max
}

/** Counts share the right one, from 0, or the lowest of them would look like none. */
export const loadMaxCount = (shown: readonly AssetsEffectInfo[]): number =>
  Math.max(10, ...valuesOf(shown, 2))

const valuesOf = (infos: readonly AssetsEffectInfo[], unitType: number) =>
  infos
    .filter((info) => info.unitType === unitType)
    .flatMap(({ indicatorDots }) => indicatorDots.flatMap(({ y }) => y ?? []))
