/** Courses and live lessons, and the data of one of the user's ads. */

import { readAnalyseDetailInfoModel } from '#app/model/analyse_model.ts'
import {
  type CollegeHomeData,
  readCollegeCourseListData,
  readCollegeHomeData,
} from '#app/model/college_home_data.ts'
import { readCourseDetailModel } from '#app/model/course_detail_model.ts'
import { readLiveDetailModel } from '#app/model/live_detail_model.ts'
import type { LiveStatus } from '#app/redux/state/college_live_state.ts'
import {
  ask,
  cached,
  type OnCopy,
  order,
  tapped,
  unrepeatable,
} from '#app/service/network/server_call.ts'
import type { ServerId } from '#toolkit/json_reader.ts'

/** The category of all live lessons. */
const liveCategory = 3

export const requestCollegeHomeData = (onCopy?: OnCopy<CollegeHomeData>) =>
  ask('/rest/vista/studio/academy/home', {}, readCollegeHomeData, { ...cached, ...tapped, onCopy })

/** An empty cursor asks for the first page. */
export const requestCollegeCourseList = (categoryId: ServerId, pcursor = '', count = 10) =>
  ask(
    '/rest/vista/studio/academy/lesson/list',
    { categoryId, pcursor, count },
    readCollegeCourseListData,
    tapped,
  )

export const loadCourseDetailInfo = (lessonId: ServerId | undefined) =>
  ask(
    '/rest/vista/studio/academy/lesson/detail',
    { lessonId: lessonId ?? null },
    readCourseDetailModel,
    tapped,
  )

/** Live lessons with one of the states; an empty cursor asks for the first page. */
export const requestLiveCourseList = (liveStatus: readonly LiveStatus[], pcursor: string) =>
  ask(
    '/rest/vista/studio/academy/live/list',
    { categoryId: liveCategory, liveStatus: liveStatus.join(), pcursor, count: 10 },
    readCollegeCourseListData,
    // Pages may have the same cursor, and then the copy of one would answer for the next.
    pcursor ? { cacheOptions: { storageEnable: true } } : cached,
  )

export const requestLiveDetailInfo = (lessonId: ServerId) =>
  ask('/rest/vista/studio/academy/live/detail', { lessonId }, readLiveDetailModel, tapped)

/** Counts one more view of a recorded lesson. */
export const notifyLivePlayback = (lessonId: ServerId) =>
  order('/rest/vista/studio/academy/live/inc', { lessonId }, unrepeatable)

export const getAnalyseDetailInfo = (photoId: ServerId) =>
  ask(
    '/rest/creative/statistics/asset/analysis/app/info',
    { photoId: String(photoId) },
    readAnalyseDetailInfoModel,
    tapped,
  )
