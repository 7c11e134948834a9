/** The requests for the figures of an ad. */

import {
  readAnalyseDetailOverviewModel,
  readAnalyseDetailTabInfoModel,
  readAnalyseDetailTabTopModel,
} from '#app/model/analyse_model.ts'
import { type AssetsEffectInfo, readAssetsEffectInfo } from '#app/model/assets_effect_info.ts'
import { readBehaviorData } from '#app/model/radar_behavior_data.ts'
import {
  type AnalyseDetailDateSwitchType,
  timeTypeOf,
} from '#app/pages/analyze/detail/base/analyse_detail_date_switch.tsx'
import { ask, tapped } from '#app/service/network/server_call.ts'
import { list, type ServerId } from '#toolkit/json_reader.ts'

const path = '/rest/creative/statistics/asset/analysis/app'
const kept = { ...tapped, cacheOptions: { memoryEnable: true } }
/** Makes the app read these replies whatever their result code is. */
const anyResult = { ...tapped, anyResult: true }

export const getAnalyseDetailOverview = (photoId: ServerId, period: AnalyseDetailDateSwitchType) =>
  ask(
    `${path}/overview`,
    { photoId, timeType: timeTypeOf(period) },
    readAnalyseDetailOverviewModel,
    anyResult,
  )

export const getAnalyseLineInfo = (photoId: ServerId, period: AnalyseDetailDateSwitchType) =>
  ask(
    `${path}/effect`,
    { photoId, timeType: String(timeTypeOf(period)) },
    (data): readonly AssetsEffectInfo[] | null =>
      list(data, 'assetsEffectInfo', readAssetsEffectInfo),
    kept,
  )

export const getAnalyseRadarInfo = (photoId: ServerId, period: AnalyseDetailDateSwitchType) =>
  ask(`${path}/behavior`, { photoId, timeType: String(timeTypeOf(period)) }, readBehaviorData, kept)

/** The numbers of plans, groups, creatives and covers that use the ad. */
export const getAnalyseDetailTabInfo = (photoId: ServerId) =>
  ask(
    `${path}/use/info`,
    { photoId },
    (data) => readAnalyseDetailTabInfoModel(data).useRatioInfos,
    anyResult,
  )

/** The best ones of a kind. `type` is the number of the kind in the order of the counts, from 1. */
export const getAnalyseDetailTabTop = (
  photoId: ServerId,
  period: AnalyseDetailDateSwitchType,
  type: number,
) =>
  ask(
    `${path}/use/top`,
    { topNum: 5, photoId, timeType: timeTypeOf(period), type },
    readAnalyseDetailTabTopModel,
    { ...kept, ...anyResult },
  )
