import { readVideoInfo } from '#app/model/video_info.ts'
import { id, int, type JsonMap, list, text } from '#toolkit/json_reader.ts'

/** An ad that worked, with its film, or a report. */
export type Article = Readonly<ReturnType<typeof readArticle>>
export type Indicator = Readonly<ReturnType<typeof readIndicator>>

const caseTypes = new Map<unknown, string>([
  [1, '效果广告'],
  [2, '品牌广告'],
  [3, '青禾内容研究'],
  [4, '创意研报'],
])

export const readArticle = (map: JsonMap) => ({
  contentId: id(map, 'contentId'),
  title: text(map, 'theme'),
  source: text(map, 'source'),
  image: text(map, 'bannerUrl'),
  coverUrl: text(map, 'coverUrl'),
  text: text(map, 'text'),
  caption: text(map, 'caption'),
  detailUrl: text(map, 'detailUrl'),
  /** Milliseconds since 1970. */
  adminTime: int(map, 'adminTime'),
  majorIndustryName: text(map, 'majorIndustryName'),
  brandName: text(map, 'brandName'),
  /** The label for the user. */
  caseType: caseTypes.get(map.caseType) ?? null,
  likeCount: numberOrNull(map.likeCount),
  likeRatio: numberOrNull(map.likeRatio),
  timeGrowthRatio: numberOrNull(map.timeGrowthRatio),
  indicators: list(map, 'indicators', readIndicator),
  videoInfo: readVideoInfo(map),
})

/** A figure of an ad. The last two fields explain it. */
const readIndicator = (map: JsonMap) => ({
  label: text(map, 'label'),
  value: text(map, 'value'),
  descTitle: text(map, 'descTitle'),
  desc: text(map, 'desc'),
})

/** Reads figures that the app can do without: a wrong type does not fail the article. */
const numberOrNull = (value: unknown) => (typeof value === 'number' ? value : null)
