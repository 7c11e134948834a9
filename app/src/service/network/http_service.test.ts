import { beforeAll, beforeEach, expect, test } from 'vitest'
import { texts } from '#app/model/json_reader.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { readMultiUserInfo, readUCUserInfo, readUserInfo } from '#app/service/account/user_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import * as MicroMovieNetService from '#app/service/network/micro_movie_net_service.ts'
import { initNetWork } from '#app/start_network.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

const { deviceSettings } = await startServer()
startDevice(deviceSettings)
beforeAll(initNetWork)

function carry(login: unknown): void {
  AccountManager.instance.ucUserInfo = readUCUserInfo(login)
}

beforeEach(async () => {
  carry((await HttpService.loginInWithPassword('13800000001', 'plumo-1')).map)
})

/** The fields that a model has, but that are empty in each of its kind: misspelt, or not sent. */
function emptyFields(value: unknown, name = 'everything'): string[] {
  if (value === null) return [name]
  if (Array.isArray(value)) {
    const [first = [name], ...others] = value.map((item) => emptyFields(item, name))
    return first.filter((field) => others.every((fields) => fields.includes(field)))
  }
  if (typeof value !== 'object') return []
  return Object.entries(value).flatMap(([key, item]) => emptyFields(item, key))
}

const inspiration = {
  queryCond: '',
  platformSourceId: '0',
  firstIndustryId: '0',
  secondIndustryId: '0',
  formatId: '0',
  inspiredSortTypeId: '0',
}
const templates = { pcursor: '', industryId: 0, classId: 0, sortType: 'hot' }
const videoFigures = ['playingTimes', 'likeTimes', 'commentTimes', 'photoIdRequestId']
const liveFields = ['liveStatus', 'beginTime', 'endTime']
const data = async <T>(response: Promise<{ readonly data: T }>) => (await response).data

test.each<[name: string, call: () => Promise<unknown>, empty: string[]]>([
  ['banners', () => HttpService.requestHomeBannerData(), []],
  ['the home tab', () => data(HttpService.requestHomeArticleData()), []],
  ['hot videos', () => HttpService.requestHotVideoData({ pageNum: 1, sortType: 1 }), []],
  ['inspiration', () => HttpService.requestAfflatusData(1, inspiration), []],
  [
    'cases',
    () => HttpService.requestEffectAdData(1),
    ['detailUrl', 'brandName', 'nickName', 'headUrl', ...videoFigures],
  ],
  [
    'templates',
    async () => (await HttpService.requestTemplatesByFilterCondition(templates)).response.data,
    [],
  ],
  [
    'music',
    async () => (await HttpService.requestEditorMusicData({ categoryId: 35001 })).response.data,
    ['selected', 'localUrl'],
  ],
  ['sound effect categories', () => data(HttpService.requestEditorEffectData()), []],
  ['sound effects', () => data(HttpService.requestEditorEffectList(1)), []],
  [
    'the college',
    () => data(HttpService.requestCollegeHomeData()),
    ['bannerList', ...liveFields, ...liveFields],
  ],
  ['courses', () => data(HttpService.requestCollegeCourseList(1)), liveFields],
  ['a live lesson', () => data(HttpService.requestLiveDetailInfo(3005)), ['liveId', 'pptImages']],
  [
    'an ad of the user',
    async () => {
      const ads = await HttpService.requestAfflatusData(1, inspiration)
      return HttpService.getAnalyseDetailInfo(String(ads?.[0]?.photoId))
    },
    [],
  ],
  ['settings', () => MicroMovieNetService.getMicroMovieConfig(), []],
  ['the user', async () => readUserInfo(await data(HttpService.requestUserInfo())), []],
  ['rights', () => HttpService.getUserAuthorityInfo(), []],
  ['industries to follow', () => HttpService.requestJobProfessionList(), []],
  ['films of the user', () => HttpService.requestMyVideos(1, 3), []],
])('reads %s as the server sends them', async (_, call, empty) => {
  expect(emptyFields(await call())).toEqual(empty)
})

test('a captcha that was passed opens the login', async () => {
  const account = ['13800000003', 'plumo-3'] as const
  const asked = await HttpService.loginInWithPassword(...account)
  const captcha = await fetch(String(asked.map?.captchaUrl), { method: 'POST' })
  const { token } = (await captcha.json()) as { token: string }
  const verification = { type: '2', token }
  expect(await HttpService.loginInWithPassword(...account, verification)).toMatchObject({
    success: true,
  })
})

test('one of two users who share a phone logs in by a code, and again by the pass token', async () => {
  const phone = '13800000002'
  expect(await HttpService.requestMobileCode(phone)).toMatchObject({ success: true })
  const { map } = await HttpService.loginInWithSmsCode(phone, '246810')
  const { multiUserToken, userInfos } = readMultiUserInfo(map)
  const login = await HttpService.requestMultiUser(multiUserToken, phone, userInfos[1]?.userId ?? 0)
  const { passToken } = readUCUserInfo(login.map)
  carry((await HttpService.refreshToken(passToken ?? '')).map)
  expect(await HttpService.requestUserInfo()).toMatchObject({ data: { nickName: '听海民宿' } })
})

test('films are ordered from uploaded photos, and one of them is deleted', async () => {
  const places = await MicroMovieNetService.requestTokenAndPointList(2)
  for (const { endpoints, token } of places) {
    await fetch(`${endpoints?.[0]}/${token}`, { method: 'PUT', body: 'a photo' })
  }
  const tokens = places.map(({ token }) => token ?? '')
  const resourceIds = await MicroMovieNetService.generateResource(tokens)
  const order = { resourceIds, types: [2], expectNum: 2, format: 1 }
  expect(await MicroMovieNetService.produce(order)).toBe(1)
  const rendering = async () =>
    texts((await HttpService.pollingMircoVideos()) ?? {}, 'unfinishedProductIds')
  const [first = '', second] = (await rendering()) ?? []
  await HttpService.mircoDeleteVideo(first)
  expect(await rendering()).toEqual([second])
})

test('what the user wants is sent', async () => {
  await HttpService.requestSelectProfession(1003, true)
  const industries = await HttpService.requestJobProfessionList()
  expect(industries?.firstIndustryIds).toContainEqual({
    firstIndustryId: 1003,
    firstIndustryName: '金融',
    status: 1,
  })
  expect(await HttpService.submitFeedback('很好用')).toMatchObject({ success: true })
})

test('the stored banners and sections come before those that the server sends now', async () => {
  await HttpManager.instance.cache.clearCache()
  const shown: string[] = []
  for (const _ of ['the first time', 'again']) {
    await HttpService.requestHomeBannerData((copy) => shown.push(`${copy.length} banners`))
    await HttpService.requestHomeArticleData((copy) => shown.push(`${copy.data?.length} sections`))
    shown.push('the end')
  }
  expect(shown).toEqual(['the end', '4 banners', '6 sections', 'the end'])
})
