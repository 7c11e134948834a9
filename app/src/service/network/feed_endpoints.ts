/** The home tab, the inspiration feeds and the template library. */

import { type Article, readArticle } from '#app/model/article.ts'
import { type Banner, readBanner } from '#app/model/banner.ts'
import { type JsonMap, list, object } from '#app/model/json_reader.ts'
import { type LikeModel, readVideoInfo, type VideoInfo } from '#app/model/video_info.ts'
import { type HomeItem, readHomeItems } from '#app/pages/home/model/home_item.ts'
import { type MvInfo, readMvInfo } from '#app/pages/template/model/mv_info.ts'
import {
  answered,
  type CursorPage,
  cached,
  cursorPage,
  post,
  rawData,
  readData,
  readSuccess,
} from '#app/service/network/server_call.ts'
import * as QLog from '#app/utils/q_log.ts'
import type { NetworkError, NetworkResponse } from '#packages/plumo_network/index.ts'

/** Empty where the server gives none. A stored reply comes first. */
export async function requestHomeBannerData(
  onCopy?: (copy: readonly Banner[]) => void,
): Promise<readonly Banner[]> {
  const path = '/rest/vistaStudio/home/app/rotatePics'
  const showCopy = (copy: NetworkResponse) => onCopy?.(readBanners(copy))
  return readBanners(await post(path, {}, { ...cached, onCopy: showCopy }))
}

const readBanners = (response: NetworkResponse) =>
  readSuccess(response, (data) => list(data, 'rotatePics', readBanner)) ?? []

type HomeResponse = NetworkResponse<readonly HomeItem[] | null>

/** A stored reply comes first, if it has sections. */
export async function requestHomeArticleData(
  onCopy?: (copy: HomeResponse) => void,
): Promise<HomeResponse> {
  const showCopy = (copy: NetworkResponse) => {
    const home = readHome(copy)
    if (home.data) onCopy?.(home)
  }
  return readHome(await post('/rest/vista/studio/home/v1', {}, { ...cached, onCopy: showCopy }))
}

const readHome = (response: NetworkResponse): HomeResponse =>
  response.withData(readSuccess(response, readHomeItems))

const likeModels: Readonly<Record<number, LikeModel>> = { 1: 'hot', 2: 'like', 3: 'comment' }

/** Sorted by plays (1), likes (2) or comments (3). */
export async function requestHotVideoData({
  pageNum,
  pageSize = 15,
  sortType,
}: {
  readonly pageNum: number
  readonly pageSize?: number
  readonly sortType: number
}): Promise<readonly VideoInfo[] | NetworkError> {
  const body = { sortType, pageNum, pageSize }
  const response = await post('/rest/vistaStudio/hotPhoto/list', body, cached)
  return listOrError(response, 'hotPhotoInfos', (map) => readVideoInfo(map, likeModels[sortType]))
}

/** Ids as texts; "0" stands for all. */
export interface InspirationConditions {
  readonly queryCond: string
  readonly platformSourceId: string
  readonly firstIndustryId: string
  readonly secondIndustryId: string
  readonly formatId: string
  readonly inspiredSortTypeId: string
}

/** Null where no page has come. */
export async function requestAfflatusData(
  pageNum: number,
  conditions: InspirationConditions,
): Promise<readonly VideoInfo[] | null> {
  const body = { pageNum: String(pageNum), pageSize: '30', ...conditions }
  const response = await post('/rest/vistaStudio/inspired/list', body, cached)
  return readData(response, (data) => list(data, 'inspiredAds', readVideoInfo) ?? [])
}

/** Case type 4 stands for reports on creative work. */
export async function requestGeneralAdData(
  caseType: number,
  pageNum: number,
): Promise<readonly Article[] | NetworkError> {
  const body = { caseType, pageNum, pageSize: 20 }
  const response = await post('/rest/vistaStudio/adCase/generalAd/list', body)
  return listOrError(response, 'generalAds', readArticle)
}

export async function requestEffectAdData(
  pageNum: number,
): Promise<readonly Article[] | NetworkError> {
  const body = { caseType: 1, pageNum, pageSize: 20 }
  const response = await post('/rest/vistaStudio/adCase/effectAd/list', body, cached)
  return listOrError(response, 'effectAds', readArticle)
}

/** Null where the server does not have it any more. */
export async function requestEffectAdDetailData(contentId = 1): Promise<Article | null> {
  const body = { caseType: 1, contentId }
  const response = await answered(post('/rest/vistaStudio/adCase/effectAd/detail', body))
  return readData(response, (data) => object(data, 'effectAdDetail', readArticle))
}

/** One page of the template library; an empty cursor asks for the first. */
export async function requestTemplatesByFilterCondition({
  pcursor,
  industryId,
  classId,
  sortType,
}: {
  readonly pcursor: string
  readonly industryId: number
  readonly classId: number
  readonly sortType: string
}): Promise<CursorPage<MvInfo>> {
  const response = await post('/rest/vistaStudio/template/cursor/list', {
    pcursor,
    count: 20,
    industryId,
    classId,
    sortType,
    templateVersion: 1,
    templateType: 'mv_normal',
  })
  QLog.d(`request template list param ${pcursor} ${industryId} ${classId} ${sortType}`)
  const page = cursorPage(response, readMvInfo)
  const { data } = page.response
  if (data) QLog.d(`request template response ${page.pCursor} ${data.map(({ id }) => id)}`)
  return page
}

/** The styles and industries that templates can be filtered by. */
export const requestTemplateFilterCondition = async () =>
  rawData(await post('/rest/vista/studio/classification/template/option'))

/** The industries that inspiration can be filtered by, on two levels. */
export const requestIndustryList = async () =>
  rawData(await post('/rest/vistaStudio/inspired/adIndustryList'))

/** An error also where the server has refused. */
function listOrError<T>(
  response: NetworkResponse,
  key: string,
  read: (map: JsonMap) => T,
): T[] | NetworkError {
  return readData(response, (data) => list(data, key, read)) ?? response.error
}
