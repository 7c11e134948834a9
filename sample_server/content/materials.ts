/** The films of the advertising accounts, and how each of them does from day to day. */

import { type AdAccount, adAccounts } from '#sample_server/content/ad_accounts.ts'
import { calendarDay } from '#sample_server/content/dates.ts'
import {
  eachFigure,
  type Figures,
  figuresFor,
  noFigures,
  type Rates,
  steadyRates,
} from '#sample_server/content/figures.ts'
import { steadyCount, steadyNumber, steadyPercent } from '#sample_server/content/steady.ts'
import { type Video, videos } from '#sample_server/content/videos.ts'

export interface Material {
  readonly id: number
  readonly account: AdAccount
  readonly film: Video
  /** A code of the app: 1 is a template video, 6 something else. */
  readonly produceType: number
  readonly createTime: number
  readonly firstDay: number
  readonly lastDay: number
  readonly rates: Rates
  /** Impressions on its best day. */
  readonly most: number
  /** The share of these impressions on a day, counted from the first one. */
  readonly course: (age: number) => number
  /** By how much a day differs from its course. */
  readonly swing: number
  readonly hasNoWholePlays?: boolean
}

const courses = {
  growing: (age: number) => 1 - 0.85 * Math.exp(-age / 12),
  tiring: (age: number) => (age < 3 ? (age + 2) / 5 : Math.exp((3 - age) / 14)),
  lasting: () => 0.9,
} as const

const today = calendarDay(Date.now())

/** Special cases in the first account, by the index of the material. */
const rarities: Readonly<Record<number, (usual: Material) => Material>> = {
  // Booked for a fixed price: each day is like the last one.
  11: (usual) => ({
    ...usual,
    rates: { ...usual.rates, click: 0.0375, thousandCost: 37.5 },
    most: 400_000,
    course: () => 1,
    swing: 0,
  }),
  19: (usual) => ({ ...usual, hasNoWholePlays: true }),
  // Its first day was yesterday.
  32: (usual) => ({
    ...usual,
    ...madeDaysAgo(1, usual.id),
    rates: { ...usual.rates, play: 0.2, click: 0.02 },
    most: 5000,
    course: () => 1,
    swing: 0,
  }),
  // Has not been shown yet.
  38: (usual) => ({ ...usual, ...madeDaysAgo(1, usual.id), most: 0 }),
}

export const materials: readonly Material[] = adAccounts.flatMap((account, place) => {
  const films = filmsFor(account)
  return Array.from({ length: account.materialCount }, (_, index) => {
    const id = 6_128_304_517 + place * 37_000_003 + index * 104_729
    const film = films[index % films.length]
    if (!film) throw new RangeError(`there is no film for ${account.name}`)
    const material: Material = {
      id,
      account,
      film,
      produceType: steadyNumber(1, 6, id, 1),
      ...madeDaysAgo(steadyNumber(5, 70, id, 2), id),
      lastDay: account.pausedDays ? today - 1 - account.pausedDays : Number.POSITIVE_INFINITY,
      rates: steadyRates(id),
      most: steadyCount(4_000, 1_200_000, id, 3),
      course: Object.values(courses)[steadyNumber(0, 2, id, 4)] ?? courses.lasting,
      swing: 0.14,
    }
    return place === 0 ? (rarities[index]?.(material) ?? material) : material
  })
})

/** Suitable films for the account, those with a cover of their own first. */
function filmsFor({ firstIndustryId }: AdAccount): readonly Video[] {
  const fitting = videos.filter(
    ({ advertiser }) => !firstIndustryId || advertiser.firstIndustry.id === firstIndustryId,
  )
  const isFirst = (film: Video) =>
    film === fitting.find(({ coverUrl }) => coverUrl === film.coverUrl)
  return [...fitting.filter(isFirst), ...fitting.filter((film) => !isFirst(film))]
}

function madeDaysAgo(days: number, id: number) {
  const time = new Date()
  time.setDate(time.getDate() - days)
  time.setHours(steadyNumber(9, 18, id, 5), steadyNumber(0, 59, id, 6), 0, 0)
  return { createTime: time.getTime(), firstDay: today - days }
}

/** 1 is an upload, 2 the studio of the platform, 3 this app, 4 anything else. */
const sources: Readonly<Record<number, number>> = { 1: 3, 2: 3, 3: 3, 4: 2, 5: 1 }
export const sourceOf = ({ produceType }: Material) => sources[produceType] ?? 4

/** Days go from the first one up to the one before the end. */
export const wasShown = (material: Material, firstDay: number, endDay: number) =>
  material.firstDay < endDay && material.lastDay >= firstDay

export function figuresOf(material: Material, firstDay: number, endDay: number): Figures {
  let sum = noFigures
  for (let day = firstDay; day < endDay; day++) {
    const before = sum
    const more = figuresOfDay(material, day)
    sum = eachFigure((name) => before[name] + more[name])
  }
  return sum
}

export function figuresOfDay(material: Material, day: number): Figures {
  if (!wasShown(material, day, day + 1)) return noFigures
  const { id, most, course, swing, rates } = material
  const age = day - material.firstDay
  const impressions = most * course(age) * steadyPercent(1 - swing, 1 + swing, id, age)
  return figuresFor(Math.round(impressions), rates, swing, id, age)
}

/** The figures that an average material of the same industry would have had. */
export function industryFigures({ film }: Material, { impressions }: Figures): Figures {
  const industryId = film.advertiser.secondIndustry.id
  const usual = steadyPercent(0.6, 1.7, industryId)
  return figuresFor(Math.round(impressions * usual), steadyRates(industryId, 0.3))
}
