import { id, int, type JsonMap, list, number, text } from '#toolkit/json_reader.ts'

/** The data of one of the user's ads. */
export type AnalyseDetailInfoModel = Readonly<ReturnType<typeof readAnalyseDetailInfoModel>>

export const readAnalyseDetailInfoModel = (map: JsonMap) => ({
  photoId: id(map, 'photoId'),
  sourceType: text(map, 'sourceType'),
  videoUrl: text(map, 'videoUrl'),
  coverUrl: text(map, 'coverUrl'),
  duration: int(map, 'duration'),
  formatId: int(map, 'formatId'),
  produceType: text(map, 'produceType'),
  firstIndustryId: id(map, 'firstIndustryId'),
  firstIndustryName: text(map, 'firstIndustryName'),
  secondIndustryId: id(map, 'secondIndustryId'),
  secondIndustryName: text(map, 'secondIndustryName'),
  /** Formatted for the user. */
  createTime: text(map, 'createTime'),
  width: int(map, 'width'),
  height: int(map, 'height'),
})

/** Two groups of indicators, each beside the mean of the industry. */
export type AnalyseDetailOverviewModel = Readonly<ReturnType<typeof readAnalyseDetailOverviewModel>>
export type AnalyseOverviewIndicatorModel = Readonly<ReturnType<typeof readOverviewIndicator>>

export const readAnalyseDetailOverviewModel = (map: JsonMap) => ({
  groups: list(map, 'groups', readAnalyseOverviewGroupModel) ?? [],
})

const readAnalyseOverviewGroupModel = (map: JsonMap) => ({
  groupName: text(map, 'groupName'),
  indicators: list(map, 'indicators', readOverviewIndicator) ?? [],
})

const readOverviewIndicator = (map: JsonMap) => ({
  indicatorCode: int(map, 'indicatorCode'),
  name: text(map, 'name'),
  indicatorName: text(map, 'indicatorName'),
  /** Formatted for the user; `number` is the same value for charts. */
  value: text(map, 'value'),
  number: number(map, 'number'),
  industryMeanValue: text(map, 'industryMeanValue'),
  industryMeanNumber: number(map, 'industryMeanNumber'),
})

export type AnalyseDetailTabInfoUseRatioInfo = Readonly<ReturnType<typeof readUseRatioInfo>>

/** How many plans, groups, creatives and covers use an ad, in this order. */
export const readAnalyseDetailTabInfoModel = (map: JsonMap) => ({
  useRatioInfos: list(map, 'useRatioInfos', readUseRatioInfo),
})

const readUseRatioInfo = (map: JsonMap) => ({
  type: int(map, 'type'),
  name: text(map, 'name'),
  number: int(map, 'number'),
  industryMeanNumber: int(map, 'industryMeanNumber'),
})

/** The plans, groups, creatives or covers that did best with an ad, the best first. */
export type AnalyseDetailTabTopModel = Readonly<ReturnType<typeof readAnalyseDetailTabTopModel>>
export type AnalyseDetailTabTopOptimal = Readonly<ReturnType<typeof readTopOptimal>>

export const readAnalyseDetailTabTopModel = (map: JsonMap) => ({
  optimals: list(map, 'optimals', readTopOptimal) ?? [],
})

const readTopOptimal = (map: JsonMap) => ({
  uniqueId: id(map, 'uniqueId'),
  /** The picture of a cover. */
  url: text(map, 'url'),
  mainIndicators: list(map, 'mainIndicators', readTopIndicator) ?? [],
  subIndicators: list(map, 'subIndicators', readTopIndicator) ?? [],
})

const readTopIndicator = (map: JsonMap) => ({
  name: text(map, 'name'),
  /** Formatted for the user. */
  value: text(map, 'value'),
})
