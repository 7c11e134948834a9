/** The filters for materials. The names of the parameters are those of the server. */

import {
  type FilterModel,
  type FilterOption,
  getDayTs,
  type RangeFilterModel,
} from '#app/widgets/filter/model/filter_model.ts'

/**
 * Has a label only, with no value and no bounds that a request could carry.
 */
const all: FilterOption = { label: '全部' }

/** The last days including today. The bounds are computed for each request. */
const lastDays = (label: string, days: number): FilterOption => ({
  label,
  // The bounds are getters, so an option created once at load still gives current days after
  // midnight. Copying it with a spread would freeze them.
  get start() {
    return getDayTs(-days)
  },
  get end() {
    return getDayTs(0)
  },
})

/**
 * The value sent is the place of the label, counted from 1: '墨匠' is second and sends 2. Moving or
 * inserting a label changes what is sent.
 */
const numbered = (...labels: string[]): readonly FilterOption[] => [
  all,
  ...labels.map((label, index) => ({ label, value: index + 1 })),
]

/**
 * Without `end` the range is open upwards, as for '5000w+'.
 */
const range = (label: string, start: number, end?: number): FilterOption => ({ label, start, end })

/**
 * Also the period that is preselected, and chosen again when the account changes.
 */
export const yesterday = lastDays('昨日消耗', 1)

/**
 * Has no `all` option, unlike the creation time, so the list always names a period.
 */
export const consumptionPeriod: FilterModel = {
  title: '消耗时段',
  startParamName: 'startTime',
  endParamName: 'endTime',
  options: [
    yesterday,
    lastDays('近7日消耗', 7),
    lastDays('近15日消耗', 15),
    lastDays('近30日消耗', 30),
  ],
}

/**
 * Neither industry filter lists options here. If both are chosen with the same number, only
 * `firstIndustryId` is sent.
 */
export const firstIndustry: FilterModel = { title: '1行业', paramName: 'firstIndustryId' }
export const secondIndustry: FilterModel = { title: '2行业', paramName: 'secondIndustryId' }

export const creationTime: FilterModel = {
  title: '创建时间',
  startParamName: 'createStartTime',
  endParamName: 'createEndTime',
  options: [
    all,
    lastDays('昨日', 1),
    lastDays('近7日', 7),
    lastDays('近15日', 15),
    lastDays('近30日', 30),
  ],
}

const assetSource: FilterModel = {
  title: '资产来源',
  paramName: 'platformSourceId',
  options: numbered('DSP本地上传', '墨匠', '帧工', '其他'),
}

const productionMethod: FilterModel = {
  title: '生产方式',
  paramName: 'produceType',
  options: numbered('模板视频', '一键大片', '视频剪辑', '服务商支付', '本地上传', '其他'),
}

const typedRange = { rangeInputEnabled: true, collapsible: true } as const

/**
 * The bounds count in 万元, so '1000-5000w' sends 1000 and 5000.
 */
const cost: RangeFilterModel = {
  ...typedRange,
  title: '消耗区间（万元）',
  startParamName: 'costTotalStart',
  endParamName: 'costTotalEnd',
  options: [
    all,
    range('0-1w', 0, 1),
    range('1-10w', 1, 10),
    range('10-100w', 10, 100),
    range('100-1000w', 100, 1000),
    range('1000-5000w', 1000, 5000),
    range('5000w+', 5000),
  ],
}

/**
 * The bounds count in 万, while the labels change their unit: '0-1000' ends at 0.1, and '1000w-1e'
 * at 10,000.
 */
const impressions: RangeFilterModel = {
  ...typedRange,
  title: '曝光数（万）',
  startParamName: 'adItemImpressionStart',
  endParamName: 'adItemImpressionEnd',
  options: [
    all,
    range('0-1000', 0, 0.1),
    range('1000-1w', 0.1, 1),
    range('1-10w', 1, 10),
    range('10-100w', 10, 100),
    range('100-1000w', 100, 1000),
    range('1000w-1e', 1000, 10_000),
  ],
}

/**
 * Bounds are percentages, not fractions: 20 rather than 0.2.
 */
const percentRange = {
  ...typedRange,
  minValue: 0,
  maxValue: 100,
  options: [
    all,
    range('0-20%', 0, 20),
    range('20-40%', 20, 40),
    range('40%-60%', 40, 60),
    range('60-80%', 60, 80),
    range('80-100%', 80, 100),
  ],
}

const clickRatio: RangeFilterModel = {
  ...percentRange,
  title: '点击率（%）',
  startParamName: 'adItemRatioStart',
  endParamName: 'adItemRatioEnd',
}

const conversionRatio: RangeFilterModel = {
  ...percentRange,
  title: '转化率（%）',
  startParamName: 'cvrStart',
  endParamName: 'cvrEnd',
}

/**
 * A filter added here must also join one of the two lists below, from which requests are built.
 */
export const moreFilters: readonly FilterModel[] = [
  assetSource,
  productionMethod,
  cost,
  impressions,
  clickRatio,
  conversionRatio,
]

/** The filters by the part of a request to which they belong. Ranges may also need a unit. */
export const baseFilters: readonly FilterModel[] = [
  firstIndustry,
  secondIndustry,
  assetSource,
  productionMethod,
  consumptionPeriod,
  creationTime,
]
/**
 * The second part is sent only if the filter has a parameter: '5000w+' gives `costTotalStart` 5000
 * with type 0 and unit 1.
 */
export const measuredFilters: readonly (readonly [
  FilterModel,
  Readonly<Record<string, number>>,
])[] = [
  [impressions, { adItemImpressionType: 0, adItemImpressionUnit: 1 }],
  [clickRatio, { adItemRatioType: 0 }],
  [conversionRatio, { cvrType: 0 }],
  [cost, { costTotalType: 0, costTotalUnit: 1 }],
]
