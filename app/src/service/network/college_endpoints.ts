/** Courses and live lessons, and the facts about the user's own ads. */

import {
  type AnalyseDetailInfoModel,
  readAnalyseDetailInfoModel,
} from '#app/pages/analyze/model/analyse_model.ts'
import {
  type CollegeCourseListData,
  readCollegeCourseListData,
  readCollegeHomeData,
} from '#app/pages/college/model/college_home_data.ts'
import { readLiveDetailModel } from '#app/pages/live/model/live_detail_model.ts'
import { answered, cached, post, readData, withModel } from '#app/service/network/server_call.ts'
import * as QLog from '#app/utils/q_log.ts'

export const requestCollegeHomeData = async () =>
  withModel(await post('/rest/vista/studio/academy/home', {}, cached), readCollegeHomeData)

/** The page after the last one, or the first. */
export const requestCollegeCourseList = async (
  categoryId: number,
  last?: Pick<CollegeCourseListData, 'pcursor' | 'count'> | null,
) =>
  withModel(
    await post('/rest/vista/studio/academy/lesson/list', {
      categoryId,
      pcursor: last?.pcursor ?? '',
      count: last?.count ?? 10,
    }),
    readCollegeCourseListData,
  )

export const loadCourseDetailInfo = (lessonId: number) =>
  post('/rest/vista/studio/academy/lesson/detail', { lessonId })

export const requestLiveDetailInfo = async (lessonId: number) =>
  withModel(await post('/rest/vista/studio/academy/live/detail', { lessonId }), readLiveDetailModel)

/** Counts one more view of a recorded lesson. */
export const notifyLivePlayback = (lessonId: number) =>
  post('/rest/vista/studio/academy/live/inc', { lessonId })

/** Null where the server has no data about it. */
export async function getAnalyseDetailInfo(
  photoId: string,
): Promise<AnalyseDetailInfoModel | null> {
  const path = '/rest/creative/statistics/asset/analysis/app/info'
  const info = readData(await answered(post(path, { photoId })), readAnalyseDetailInfoModel)
  if (info) QLog.d(`analyse detail info data : ${JSON.stringify(info)}`, 'HttpService')
  return info
}
