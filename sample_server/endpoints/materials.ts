/** The materials of an advertising account, with the figures of a period. */

import {
  type Call,
  type Endpoints,
  idField,
  numberField,
  Refusal,
  signedIn,
} from '#sample_server/calls.ts'
import { type AdAccount, adAccountInfo, adAccountsOf } from '#sample_server/content/ad_accounts.ts'
import { calendarDay } from '#sample_server/content/dates.ts'
import type { Figures } from '#sample_server/content/figures.ts'
import {
  type Indicator,
  indicators,
  indicatorText,
  percentText,
} from '#sample_server/content/indicators.ts'
import { industryTree } from '#sample_server/content/industries.ts'
import {
  figuresOf,
  type Material,
  materials,
  sourceOf,
  wasShown,
} from '#sample_server/content/materials.ts'
import { idOf } from '#sample_server/ids.ts'
import { cursorPage } from '#sample_server/paging.ts'

interface Row {
  readonly material: Material
  readonly figures: Figures
  /** The figures of the same number of days before. */
  readonly earlier: Figures
}

const listColumns: readonly Indicator[] = Object.values(indicators)
const tenThousand = 10_000

export const materialEndpoints: Endpoints = {
  '/rest/vista/studio/user/app/allAccount': (call) => ({
    accounts: adAccountsOf(signedIn(call)).map(adAccountInfo),
  }),

  /** As the tree of the feeds, but with children everywhere. */
  '/rest/vistaStudio/inspired/app/adFullIndustryList': () => ({
    adIndustries: industryTree.adIndustries.map((first) => ({
      ...first,
      children: first.children.map((second) => ({ ...second, children: [] })),
    })),
  }),

  '/rest/creative/statistics/asset/analysis/app/list': (call) => {
    const account = wantedAccount(call)
    if (!account) return { pcursor: 'no_more', dataList: [] }
    const { items, pcursor } = cursorPage(call, sorted(call, findRows(call, account)))
    return { pcursor, dataList: items.map(rowInfo), accountInfo: adAccountInfo(account) }
  },
}

/** One of the three objects that hold the conditions of a request. */
const part = (call: Call, name: 'baseParam' | 'extParam' | 'orderParam'): Call => {
  const fields = call.fields[name]
  return { ...call, fields: fields && typeof fields === 'object' ? { ...fields } : {} }
}

/** The requested account; by default the user's first one, if there is any. */
function wantedAccount(call: Call): AdAccount | undefined {
  const accounts = adAccountsOf(signedIn(call))
  const wanted = idField(part(call, 'baseParam'), 'accountId', 0)
  const account = wanted ? accounts.find(({ id }) => id === wanted) : accounts[0]
  if (wanted && !account) throw new Refusal(403, '无权查看该账户')
  return account
}

function findRows(call: Call, account: AdAccount): Row[] {
  const base = part(call, 'baseParam')
  const firstDay = calendarDay(numberField(base, 'startTime'))
  const endDay = calendarDay(numberField(base, 'endTime'))
  const wanted = (name: string, value: number) => {
    const asked = numberField(base, name, 0)
    return !asked || asked === value
  }
  const ext = part(call, 'extParam')
  return materials
    .filter((material) => {
      const { film, createTime, produceType } = material
      const { firstIndustry, secondIndustry } = film.advertiser
      return (
        material.account === account &&
        wasShown(material, firstDay, endDay) &&
        wanted('firstIndustryId', firstIndustry.id) &&
        wanted('secondIndustryId', secondIndustry.id) &&
        wanted('platformSourceId', sourceOf(material)) &&
        wanted('produceType', produceType) &&
        isWithin(base, 'create', createTime, 'Time')
      )
    })
    .map((material) => ({
      material,
      figures: figuresOf(material, firstDay, endDay),
      earlier: figuresOf(material, 2 * firstDay - endDay, firstDay),
    }))
    .filter(
      ({ figures }) =>
        isWithin(ext, 'costTotal', figures.cost / tenThousand) &&
        isWithin(ext, 'adItemImpression', figures.impressions / tenThousand) &&
        isWithin(ext, 'adItemRatio', percentOf(indicators.clickRate, figures)) &&
        isWithin(ext, 'cvr', percentOf(indicators.conversionRate, figures)),
    )
}

const percentOf = ({ of }: Indicator, figures: Figures) => (of(figures) ?? 0) * 100

/** Each bound is optional. */
function isWithin({ fields }: Call, name: string, value: number, ending = ''): boolean {
  const { [`${name}Start${ending}`]: start, [`${name}End${ending}`]: end } = fields
  return !(typeof start === 'number' && value < start) && !(typeof end === 'number' && value > end)
}

/** In the requested order, by default by cost. Rows without a figure come last in any order. */
function sorted(call: Call, rows: readonly Row[]): Row[] {
  const order = part(call, 'orderParam')
  const code = numberField(order, 'indicatorCode', indicators.cost.code)
  const indicator = listColumns.find((column) => column.code === code)
  if (!indicator) throw new Refusal(400, '不支持按该指标排序')
  const direction = order.fields.orderType === 0 ? 1 : -1
  const figure = ({ material, figures }: Row) =>
    has(material, indicator) ? indicator.of(figures) : null
  return rows.toSorted((one, other) => {
    const [left, right] = [figure(one), figure(other)]
    if (left === null || right === null) return Number(left === null) - Number(right === null)
    return direction * (left - right) || other.material.id - one.material.id
  })
}

const has = ({ hasNoWholePlays }: Material, indicator: Indicator) =>
  !hasNoWholePlays || indicator !== indicators.wholePlayRate

const rowInfo = ({ material, figures, earlier }: Row) => ({
  photoId: idOf(material.id),
  coverUrl: material.film.coverUrl,
  videoUrl: material.film.videoUrl,
  createTime: material.createTime,
  formatId: material.film.formatId,
  platformSourceId: sourceOf(material),
  productType: material.produceType,
  indicators: listColumns
    .filter((indicator) => has(material, indicator))
    .map((indicator) => ({
      name: indicator.name,
      label: indicator.label,
      value: indicatorText(indicator, figures),
      indicatorCode: indicator.code,
      ...trend(indicator.of(figures), indicator.of(earlier)),
    })),
})

/** 1 is a rise, 2 a fall, 3 neither. */
function trend(now: number | null, before: number | null) {
  if (now === null || !before) return { relativeType: 3, relativeRate: null }
  const change = (now - before) / before
  const relativeRate = percentText(Math.abs(change))
  if (Math.abs(change) < 0.0005) return { relativeType: 3, relativeRate }
  return { relativeType: change > 0 ? 1 : 2, relativeRate }
}
