/** The figures of an advertising film, from the first impression to the last payment. */

import { steadyCount, steadyPercent } from '#sample_server/content/steady.ts'

/** Plays last at least three seconds; the cost is in yuan. */
const names = [
  'cost',
  'impressions',
  'plays',
  'wholePlays',
  'clicks',
  'visits',
  'conversions',
  'payments',
] as const

export type Figures = Readonly<Record<(typeof names)[number], number>>

export const eachFigure = (of: (name: keyof Figures) => number) =>
  Object.fromEntries(names.map((name) => [name, of(name)])) as Figures

export const noFigures = eachFigure(() => 0)

/** The share of viewers who go on to each step, and the cost of a thousand impressions. */
export interface Rates {
  readonly thousandCost: number
  readonly play: number
  readonly wholePlay: number
  readonly click: number
  readonly visit: number
  readonly conversion: number
  readonly payment: number
}

/** `spread`: 1 for single films; less for averages, which lie closer together. */
export function steadyRates(id: number, spread = 1): Rates {
  const rate = (usual: number, factor: number, seed: number) => {
    const most = factor ** spread
    return (usual * steadyCount(1000 / most, 1000 * most, id, seed)) / 1000
  }
  return {
    thousandCost: rate(32, 1.7, 11),
    play: rate(0.38, 1.6, 12),
    wholePlay: rate(0.15, 2, 13),
    click: rate(0.055, 4, 14),
    visit: rate(0.8, 1.15, 15),
    conversion: rate(0.05, 4, 16),
    payment: rate(0.22, 1.8, 17),
  }
}

/** The figures that follow from the impressions, with a random deviation of up to `swing`. */
export function figuresFor(
  impressions: number,
  rates: Rates,
  swing = 0,
  ...seeds: number[]
): Figures {
  const part = (of: number, rate: number, seed: number) =>
    Math.round(of * rate * steadyPercent(1 - swing, 1 + swing, ...seeds, seed))
  const clicks = part(impressions, rates.click, 1)
  const visits = Math.min(part(clicks, rates.visit, 2), clicks)
  const conversions = part(visits, rates.conversion, 3)
  return {
    cost: part(impressions / 100, rates.thousandCost, 4) / 10,
    impressions,
    plays: part(impressions, rates.play, 5),
    wholePlays: part(impressions, rates.wholePlay, 6),
    clicks,
    visits,
    conversions,
    payments: part(conversions, rates.payment, 7),
  }
}
