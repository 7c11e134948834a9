/** The indicators by which an advertiser judges a material, with the texts that the app shows. */

import type { Figures } from '#sample_server/content/figures.ts'

export interface Indicator {
  readonly code: number
  readonly name: string
  readonly label: string
  /**
   * Decides how `indicatorText` writes the value: a ratio as a percentage, money with one decimal,
   * a count with none.
   */
  readonly kind: 'count' | 'money' | 'ratio'
  /** Null where nothing has been counted that it could be worked out from. */
  readonly of: (figures: Figures) => number | null
}

/**
 * Null instead of the NaN or Infinity that a division by zero would give. Nothing out of 20 is
 * still 0, a real result, and shows as "0.0%" rather than "-".
 */
const ratio = (part: number, whole: number) => (whole > 0 ? part / whole : null)

/** First what a film has brought, then why. */
export const indicators = {
  cost: {
    code: 101,
    name: 'costTotal',
    label: '消耗',
    kind: 'money',
    of: ({ cost }) => cost,
  },
  conversions: {
    code: 102,
    name: 'conversionNum',
    label: '转化数',
    kind: 'count',
    of: ({ conversions }) => conversions,
  },
  conversionCost: {
    code: 103,
    name: 'conversionCost',
    label: '转化成本',
    kind: 'money',
    // Null as long as there are no conversions, even if money has been spent. A cost of 500 with 4
    // conversions gives 125.
    of: ({ cost, conversions }) => ratio(cost, conversions),
  },
  conversionRate: {
    code: 104,
    name: 'cvr',
    label: '转化率',
    kind: 'ratio',
    // Measured against clicks, not impressions: 5 conversions from 200 clicks are 0.025, shown as
    // "2.5%".
    of: ({ conversions, clicks }) => ratio(conversions, clicks),
  },
  clickRate: {
    code: 105,
    name: 'adItemRatio',
    label: '点击率',
    kind: 'ratio',
    of: ({ clicks, impressions }) => ratio(clicks, impressions),
  },
  wholePlayRate: {
    code: 106,
    name: 'playEndRatio',
    label: '完播率',
    kind: 'ratio',
    of: ({ wholePlays, impressions }) => ratio(wholePlays, impressions),
  },
  impressions: {
    code: 107,
    name: 'adItemImpression',
    label: '曝光数',
    kind: 'count',
    of: ({ impressions }) => impressions,
  },
  clicks: {
    code: 108,
    name: 'adItemClick',
    label: '点击数',
    kind: 'count',
    of: ({ clicks }) => clicks,
  },
} as const satisfies Readonly<Record<string, Indicator>>

/**
 * Equal minimum and maximum fix the number of decimals, so that 12 becomes "12.0" with one digit.
 * The formatters are made once and reused.
 */
const withCommas = (digits: number) =>
  new Intl.NumberFormat('en-US', { minimumFractionDigits: digits, maximumFractionDigits: digits })
const whole = withCommas(0)
const oneDigit = withCommas(1)

export const percentText = (share: number) => `${oneDigit.format(share * 100)}%`

/**
 * From 100,000 on, the value is given in units of ten thousand with one decimal, whatever `format`
 * is: 123,456 becomes "12.3万", while 99,999 stays "99,999".
 */
export function countText(count: number, format = whole): string {
  return count < 100_000 ? format.format(count) : `${oneDigit.format(count / 10_000)}万`
}

export function indicatorText({ kind, of }: Indicator, figures: Figures): string {
  const value = of(figures)
  // Compares with null and not for falsiness, because a count of 0 has to appear as a number.
  if (value === null) return '-'
  if (kind === 'ratio') return percentText(value)
  return countText(value, kind === 'money' ? oneDigit : whole)
}
