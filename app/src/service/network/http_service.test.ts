/*
 * Runs the app's network calls against a sample server that is started for these tests, from login
 * to film orders. A user is logged in before each test and put into the shared `AccountManager`.
 * One table of calls checks that the models find their fields in the replies; the other tests
 * follow whole flows, such as captcha, repeated requests and stored copies. Server, cache and
 * account are shared, so a test can meet what an earlier one left behind.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import { readMultiUserInfo, readUCUserInfo } from '#app/service/account/user_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import * as MicroMovieNetService from '#app/service/network/micro_movie_net_service.ts'
import type { Answer } from '#app/service/network/server_call.ts'
import { dataOf } from '#app/service/network/testing/data_of.ts'
import { orderFilms } from '#app/service/network/testing/order_films.ts'
import { initNetWork } from '#app/start_network.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { materials } from '#sample_server/content/materials.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

/**
 * The order matters: the device needs the settings that the running server gives, and the network
 * must be set up before the first login in `beforeEach`.
 */
const { deviceSettings, setSwitch } = await startServer()
startDevice(deviceSettings)
beforeAll(initNetWork)

function carry(login: unknown): void {
  AccountManager.instance.user = loggedInUser(login)
}

// Undoes `stopClock` even if a test fails halfway, so that the next one starts on the real clock.
afterEach(() => {
  vi.useRealTimers()
})
// Logs in anew each time, because a test may put another user into the shared `AccountManager`.
beforeEach(async () => {
  carry(await dataOf(HttpService.loginInWithPassword('13800000001', 'plumo-1')))
})

/** The fields that are null in every item of a list: misspelt in the app, or not sent. */
function emptyFields(value: unknown, name = 'everything'): string[] {
  // A null at the very top is reported as 'everything', since it has no field name.
  if (value === null) return [name]
  if (Array.isArray(value)) {
    // An empty list is reported under its own name, as it proves nothing about the fields of its
    // items.
    const [first = [name], ...others] = value.map((item) => emptyFields(item, name))
    // Keeps a field only if it is empty in all items. With `[{ a: null, b: null }, { a: null, b: 1
    // }]` the items give `['a', 'b']` and `['a']`, so just `a` is left.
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
const templates = { pcursor: '', industryId: 0n, classId: 0n, sortType: 'hot' }
const videoFigures = ['playingTimes', 'likeTimes', 'commentTimes', 'photoIdRequestId']
/**
 * The college expects these twice: names are merged within one list, but not across two lists that
 * lie side by side.
 */
const liveFields = ['liveStatus', 'beginTime', 'endTime']

// The third column names the fields that are expected to be empty, in the order in which
// `emptyFields` walks the model. The comparison is exact, so a field that starts to be filled, or
// moves within its model, needs a change here.
test.each<[name: string, call: () => Promise<Answer<unknown>>, empty: string[]]>([
  ['banners', () => HttpService.requestHomeBannerData(), []],
  ['the home tab', () => HttpService.requestHomeArticleData(), []],
  ['hot videos', () => HttpService.requestHotVideoData({ pageNum: 1, sortType: 1 }), []],
  ['inspiration', () => HttpService.requestAfflatusData(1, inspiration), []],
  [
    'cases',
    () => HttpService.requestEffectAdData(1),
    ['detailUrl', 'brandName', 'nickName', 'headUrl', ...videoFigures],
  ],
  ['templates', () => HttpService.requestTemplatesByFilterCondition(templates), []],
  [
    'music',
    () => HttpService.requestEditorMusicData({ categoryId: 35001n }),
    ['selected', 'localUrl'],
  ],
  ['sound effect categories', () => HttpService.requestEditorEffectData(), []],
  ['sound effects', () => HttpService.requestEditorEffectList(1n), []],
  [
    'the college',
    () => HttpService.requestCollegeHomeData(),
    ['bannerList', ...liveFields, ...liveFields],
  ],
  ['courses', () => HttpService.requestCollegeCourseList(1n), liveFields],
  ['a course', () => HttpService.loadCourseDetailInfo(2001n), []],
  ['a live lesson', () => HttpService.requestLiveDetailInfo(3007n), ['pptImages', 'playTips']],
  ['an ad of the user', () => HttpService.getAnalyseDetailInfo(BigInt(materials[0]?.id ?? 0)), []],
  ['settings', () => MicroMovieNetService.getMicroMovieConfig(), []],
  ['the user', () => HttpService.requestUserInfo(), []],
  ['rights', () => HttpService.getUserAuthorityInfo(), []],
  ['industries to follow', () => HttpService.requestJobProfessionList(), []],
  [
    'films of the user',
    () => HttpService.requestMyVideos(1, 3),
    ['caption', 'headUrl', ...videoFigures],
  ],
])('reads %s as the server sends them', async (_, call, empty) => {
  expect(emptyFields(await dataOf(call()))).toEqual(empty)
})

test('a film and a song are found by their ids at the addresses that they have now', async () => {
  const film = (await dataOf(HttpService.requestMyVideos(2, 3))).at(-1)
  const song = (await dataOf(HttpService.requestEditorMusicData({ categoryId: 35019n }))).items.at(
    -1,
  )
  if (!film || !song?.id) throw new Error('the server has neither')
  const addresses = [
    [film.mvUrl, await HttpService.requestMyVideoUrl(film)],
    [song.musicUrl, await HttpService.requestMusicUrl(song.id)],
  ].map((pair) => pair.map((address) => new URL(address ?? '')))
  // The path shows that it is the same file; the differing query shows that the address was
  // fetched anew and not copied from the list.
  for (const [before, now] of addresses) {
    expect(now?.pathname).toBe(before?.pathname)
    expect(now?.search).not.toBe(before?.search)
  }

  // In a long list, the pages before that of the film would take long.
  const request = vi.spyOn(HttpManager.instance, 'request')
  await HttpService.requestMyVideoUrl(film)
  expect(request).toHaveBeenCalledOnce()
  // Resets the count, so that the three calls below belong to the second search alone.
  request.mockClear()
  // No film has this id, so the search has to end with null after a limited number of requests.
  expect(await HttpService.requestMyVideoUrl({ ...film, photoId: 1n })).toBeNull()
  expect(request).toHaveBeenCalledTimes(3)
  // The manager is a shared instance: without this, the spy would stay on it for the tests that
  // follow.
  request.mockRestore()
})

test('a captcha that was passed opens the login', async () => {
  const account = ['13800000003', 'plumo-3'] as const
  // This attempt is meant to be refused: the address of the captcha is read from the refusal's
  // reply.
  const asked = await HttpService.loginInWithPassword(...account)
  const captcha = await fetch(String(asked.failure?.refusal?.map?.captchaUrl), { method: 'POST' })
  const { token } = (await captcha.json()) as { token: string }
  const verification = { type: '2', token }
  expect(await HttpService.loginInWithPassword(...account, verification)).toMatchObject({
    data: { result: 1 },
  })
})

test('one of two users with the same phone number logs in by code and by pass token', async () => {
  const phone = '13800000002'
  expect(await HttpService.requestMobileCode(phone)).toMatchObject({ data: { result: 1 } })
  const { data, failure } = await HttpService.loginInWithSmsCode(phone, '246810')
  // The list of users is read from either outcome, as the server may send it with a result code
  // that counts as a refusal.
  const { multiUserToken, userInfos } = readMultiUserInfo(data ?? failure.refusal?.map)
  const login = await HttpService.requestMultiUser(
    multiUserToken,
    phone,
    userInfos[1]?.userId ?? 0n,
  )
  const { passToken } = readUCUserInfo(login.data)
  // From here on calls are made as the second user, which the nickname below confirms.
  carry(await dataOf(HttpService.refreshToken(passToken ?? '')))
  expect(await HttpService.requestUserInfo()).toMatchObject({ data: { nickName: '听海民宿' } })
})

/** The server takes over an order after a second, and may have rendered films after some calls. */
const stopClock = () => vi.useFakeTimers({ toFake: ['Date'] })
/**
 * Sets the faked date a second ahead without waiting. Timers keep running, because `stopClock`
 * fakes nothing but `Date`.
 */
const waitForOrder = () => vi.setSystemTime(Date.now() + 1_000)

test('films are ordered from uploaded photos, and one of them is deleted', async () => {
  stopClock()
  await orderFilms(2)
  waitForOrder()
  const rendering = async () => (await dataOf(HttpService.pollingMircoVideos())).unfinishedIds
  const [first = '', second] = (await rendering()) ?? []
  await HttpService.mircoDeleteVideo(first)
  expect(await rendering()).toEqual([second])
})

test('an order whose reply is lost is not repeated, but a deletion is', async () => {
  stopClock()
  waitForOrder()
  const rendering = async () =>
    (await dataOf(HttpService.pollingMircoVideos())).unfinishedIds?.length ?? 0
  // Counted first, since films of an earlier test may still be unfinished; the checks below
  // compare with this number.
  const before = await rendering()
  const produce = '/rest/vistaStudio/microfilm/app/produce'
  await setSwitch({ path: produce, loseReply: true, times: 1 })
  // `orderFilms` throws, whereas the service calls themselves answer with a failure.
  await expect(orderFilms(3)).rejects.toThrow('网络连接失败')
  waitForOrder()
  // The three films were ordered although the reply was lost. Had the order been sent again, there
  // would be six more, not three.
  expect(await rendering()).toBe(before + 3)

  const { unfinishedIds } = await dataOf(HttpService.pollingMircoVideos())
  await setSwitch({ path: '/rest/vistaStudio/my/product/delete', loseReply: true, times: 1 })
  // The lost reply does not show, because the deletion was repeated and the second reply arrived.
  expect(await HttpService.mircoDeleteVideo(unfinishedIds?.[0] ?? '')).toEqual({ data: undefined })
  expect(await rendering()).toBe(before + 2)
})

test('the professions and the feedback of the user reach the server', async () => {
  await HttpService.requestSelectProfession(1003n, true)
  expect(await dataOf(HttpService.requestJobProfessionList())).toContainEqual({
    firstIndustryId: 1003n,
    firstIndustryName: '金融',
    isSelected: true,
  })
  // `toEqual` ignores keys that are undefined, so this passes only if the answer has no failure.
  expect(await HttpService.submitFeedback('很好用')).toEqual({ data: undefined })
})

test('the stored banners and sections come before those that the server sends now', async () => {
  // Without this, copies stored by earlier tests would already show up in the first round.
  await HttpManager.instance.cache.clearCache()
  const shown: string[] = []
  for (const _ of ['the first time', 'again']) {
    await HttpService.requestHomeBannerData((copy) => shown.push(`${copy.length} banners`))
    await HttpService.requestHomeArticleData((copy) => shown.push(`${copy.length} sections`))
    shown.push('the end')
  }
  // The first round finds no copies and adds just 'the end'. The second gets both copies, each
  // before its call has ended.
  expect(shown).toEqual(['the end', '4 banners', '6 sections', 'the end'])
})

test('what the server has not changed since stays the same object, so that no view draws it anew', async () => {
  // Fills the cache, so that the next request has a copy to hand out.
  await HttpService.requestHomeBannerData()
  let stored: unknown
  const banners = await dataOf(
    HttpService.requestHomeBannerData((copy) => {
      stored = copy
    }),
  )
  // Compares identity, not content: `askForReply` reuses the answer of the copy if both replies
  // give the same JSON text. Without a copy, `stored` would stay undefined and the test would
  // fail.
  expect(banners).toBe(stored)
})
