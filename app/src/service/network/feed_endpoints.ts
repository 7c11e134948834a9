/** The home tab, the inspiration feeds and the template library. */

import { type Article, readArticle } from '#app/model/article.ts'
import { type Banner, readBanner } from '#app/model/banner.ts'
import { readFilter } from '#app/model/filter_condition.ts'
import { type HomeItem, readHomeItems } from '#app/model/home_item.ts'
import { readIndustries } from '#app/model/industry.ts'
import { type MvInfo, readMvInfo } from '#app/model/mv_info.ts'
import { type LikeModel, readVideoInfo, type VideoInfo } from '#app/model/video_info.ts'
import {
  type Answer,
  ask,
  type CursorPage,
  cached,
  cursorPage,
  type OnCopy,
  tapped,
} from '#app/service/network/server_call.ts'
import * as QLog from '#app/utils/q_log.ts'
import { type JsonMap, list, object, type ServerId } from '#toolkit/json_reader.ts'

/**
 * A reply whose data lack `rotatePics` counts as having no banners, not as a failure, because the
 * empty list steps in before `ask` looks for null.
 */
export const requestHomeBannerData = (onCopy?: OnCopy<readonly Banner[]>) =>
  ask(
    '/rest/vistaStudio/home/app/rotatePics',
    {},
    (data) => list(data, 'rotatePics', readBanner) ?? [],
    { ...cached, ...tapped, onCopy },
  )

/**
 * `readHomeItems` gets the whole data object and not one list in it, since the choice of sections
 * and their contents lie under separate keys.
 */
export const requestHomeArticleData = (onCopy?: OnCopy<readonly HomeItem[]>) =>
  ask('/rest/vista/studio/home/v1', {}, readHomeItems, { ...cached, ...tapped, onCopy })

/** Behind the last page the server sends null. A reply without the list is a failure. */
const pageIn = <T>(data: JsonMap, key: string, read: (map: JsonMap) => T) =>
  key in data ? (list(data, key, read) ?? []) : null

/**
 * The like model that belongs to each sort type. A number outside 1 to 3 finds nothing here, so
 * `readVideoInfo` then gets undefined as its second argument.
 */
const likeModels: Readonly<Record<number, LikeModel>> = { 1: 'hot', 2: 'like', 3: 'comment' }

/** Sorted by plays (1), likes (2) or comments (3). */
export const requestHotVideoData = ({
  pageNum,
  pageSize = 15,
  sortType,
  onCopy,
}: {
  readonly pageNum: number
  readonly pageSize?: number
  /**
   * Used twice: it is sent to the server, and it picks the like model of the videos, so 2 reads
   * them as 'like'.
   */
  readonly sortType: number
  readonly onCopy?: OnCopy<readonly VideoInfo[]>
}) =>
  ask(
    '/rest/vistaStudio/hotPhoto/list',
    { sortType, pageNum, pageSize },
    (data) => pageIn(data, 'hotPhotoInfos', (map) => readVideoInfo(map, likeModels[sortType])),
    { ...cached, ...tapped, onCopy },
  )

/** The filters of the inspiration feed. Ids are texts; "0" stands for all. */
export interface InspirationConditions {
  /**
   * The field names are part of the request, because `requestAfflatusData` spreads this object
   * into the body: a renamed field would be sent under its new name.
   */
  readonly queryCond: string
  readonly platformSourceId: string
  readonly firstIndustryId: string
  readonly secondIndustryId: string
  readonly formatId: string
  readonly inspiredSortTypeId: string
}

/**
 * Unlike `pageIn`, the fallback used here also covers data without the list, so a reply that lacks
 * `inspiredAds` looks like an empty page. Page number and size are sent as texts, like the
 * conditions.
 */
export const requestAfflatusData = (
  pageNum: number,
  conditions: InspirationConditions,
  onCopy?: OnCopy<readonly VideoInfo[]>,
) =>
  ask(
    '/rest/vistaStudio/inspired/list',
    { pageNum: String(pageNum), pageSize: '30', ...conditions },
    (data) => list(data, 'inspiredAds', readVideoInfo) ?? [],
    { ...cached, ...tapped, onCopy },
  )

/** Case type 4 stands for reports on creative work. */
export const requestGeneralAdData = (caseType: number, pageNum: number) =>
  ask(
    '/rest/vistaStudio/adCase/generalAd/list',
    { caseType, pageNum, pageSize: 20 },
    (data) => pageIn(data, 'generalAds', readArticle),
    tapped,
  )

/**
 * `pageIn` tells two cases apart: `effectAds: null` is an empty page, while data without that key
 * give null, which `ask` turns into a failure.
 */
export const requestEffectAdData = (pageNum: number, onCopy?: OnCopy<readonly Article[]>) =>
  ask(
    '/rest/vistaStudio/adCase/effectAd/list',
    { caseType: 1, pageNum, pageSize: 20 },
    (data) => pageIn(data, 'effectAds', readArticle),
    { ...cached, ...tapped, onCopy },
  )

/**
 * There is no fallback for a missing detail: a null from `object` makes `ask` answer with a
 * failure.
 */
export const requestEffectAdDetailData = (contentId: ServerId = 1n) =>
  ask(
    '/rest/vistaStudio/adCase/effectAd/detail',
    { caseType: 1, contentId },
    (data) => object(data, 'effectAdDetail', readArticle),
    tapped,
  )

/** One page of the template library; an empty cursor asks for the first. */
export async function requestTemplatesByFilterCondition({
  pcursor,
  industryId,
  classId,
  sortType,
  onCopy,
}: {
  /**
   * To get the next page, pass the `pCursor` of the one before, unless that is "no_more".
   */
  readonly pcursor: string
  readonly industryId: ServerId
  readonly classId: ServerId
  readonly sortType: string
  readonly onCopy?: OnCopy<CursorPage<MvInfo>>
}): Promise<Answer<CursorPage<MvInfo>>> {
  QLog.d(`request template list param ${pcursor} ${industryId} ${classId} ${sortType}`)
  const answer = await ask(
    '/rest/vistaStudio/template/cursor/list',
    {
      pcursor,
      count: 20,
      industryId,
      classId,
      sortType,
      templateVersion: 1,
      templateType: 'mv_normal',
    },
    cursorPage(readMvInfo),
    { cacheOptions: { storageEnable: true }, ...tapped, onCopy },
  )
  const { data } = answer
  // Failures need no line here, as `server_call.ts` has logged them already.
  if (data) QLog.d(`request template response ${data.pCursor} ${data.items.map(({ id }) => id)}`)
  return answer
}

/** The styles and industries that templates can be filtered by. */
export const requestTemplateFilterCondition = () =>
  ask('/rest/vista/studio/classification/template/option', {}, (data) => ({
    styles: list(data, 'classificationList', readFilter('classId', 'className')) ?? [],
    industries: list(data, 'industryList', readFilter('industryId', 'industryName')) ?? [],
  }))

/** The industries that inspiration can be filtered by, on two levels. */
export const requestIndustryList = () =>
  ask('/rest/vistaStudio/inspired/adIndustryList', {}, readIndustries)
