/*
 * Runs the store of the materials against a sample server, and checks both what it shows and what
 * it has asked for. The server, the login and the cache are shared by the tests, so the cache is
 * emptied and the calls are counted anew before each one. Switches make the server delay or refuse
 * calls to one path; one set without `times` stays on until it is set again. Only the test of the
 * account's name replaces the requests themselves.
 */
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import {
  firstIndustry,
  moreFilters,
  secondIndustry,
} from '#app/pages/analyze/bloc/analyze_filters.ts'
import { AnalyzePageBloc } from '#app/pages/analyze/bloc/analyze_page_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { dataOf } from '#app/service/network/testing/data_of.ts'
import { replyOf } from '#app/service/network/testing/reply.ts'
import { initNetWork } from '#app/start_network.ts'
import { getDayTs } from '#app/widgets/filter/model/filter_model.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { idOf } from '#sample_server/ids.ts'
import { startServer } from '#sample_server/testing/start_server.ts'
import { parseJson } from '#toolkit/json_text.ts'

const { origin, deviceSettings, setSwitch } = await startServer()
startDevice(deviceSettings)
// The network must be set up before the login, whose reply becomes the current user. The store
// keeps its cached replies under that user's id.
beforeAll(async () => {
  initNetWork()
  const login = await dataOf(HttpService.loginInWithPassword('13800000001', 'plumo-1'))
  AccountManager.instance.user = loggedInUser(login)
})

const path = '/rest/creative/statistics/asset/analysis/app/list'
let callsBefore = 0
async function calls(): Promise<{ fields: Record<string, unknown> }[]> {
  return parseJson(await (await fetch(`${origin}/_calls`)).text()) as []
}
/** The number of calls that the server will still delay. */
const slowCalls = async () =>
  ((await (await fetch(`${origin}/_switches`)).json()) as { times: number }[])[0]?.times
const lastAsked = async () => (await calls()).at(-1)?.fields

// A copy cached by an earlier test could otherwise fill the list. The server's record of calls
// goes on growing, so tests compare it with `callsBefore`.
beforeEach(async () => {
  await HttpManager.instance.cache.clearCache()
  callsBefore = (await calls()).length
})

const ids = ({ content: { value } }: AnalyzePageBloc) => value.items.map(({ photoId }) => photoId)
const otherAccount = {
  accountId: idOf(18217302),
  accountName: '三木设计',
  initial: null,
  pinyinInitial: null,
}

async function loaded(): Promise<AnalyzePageBloc> {
  const materials = new AnalyzePageBloc()
  await materials.getNewData()
  return materials
}

test('all pages of an account are requested with the same filters and order', async () => {
  const materials = await loaded()
  const yesterday = { startTime: getDayTs(-1), endTime: getDayTs(0) }
  // No account is named in the first request, because the store learns it only from the reply.
  const first = { baseParam: yesterday, extParam: {}, orderParam: {}, count: 20 }
  expect(await lastAsked()).toEqual(first)
  expect(materials.account.value?.accountName).toBe('星野互动传媒')

  // Another order applies from the next refresh on.
  materials.sortBy(106)
  // Later pages reuse the question of the page before them, so the new order must not show up
  // here. Mixing two orders could repeat or skip rows.
  await materials.getMoreData()
  const baseParam = { accountId: materials.account.value?.accountId, ...yesterday }
  expect(await lastAsked()).toEqual({ ...first, baseParam, pcursor: '40' })
  await materials.getMoreData()
  expect(materials.content.value.noMore).toBe(true)
  // The set removes repeated ids, so 45 proves that no material came twice.
  expect(new Set(ids(materials)).size).toBe(45)
  expect((await calls()).length - callsBefore).toBe(4)
})

test('an account follows what the server says of it, and keeps what the server leaves out', async () => {
  const materials = new AnalyzePageBloc()
  const request = vi.spyOn(HttpManager.instance, 'request')
  // Registered at once, so that the real requests come back even if an expectation fails.
  onTestFinished(() => request.mockRestore())
  const shown = []
  for (const accountInfo of [
    { accountId: 7, accountName: '星野' },
    { accountId: 7, accountName: '星野传媒' },
    { accountId: 7 },
    { accountName: '星野互动' },
    null,
    { accountId: 8 },
  ]) {
    // One reply for each round, used up by the refresh that follows.
    request.mockResolvedValueOnce(replyOf({ result: 1, data: { accountInfo } }))
    await materials.getNewData()
    const { accountId, accountName } = materials.account.value ?? {}
    shown.push([accountId, accountName])
  }
  // A missing name or number keeps the known one, and a missing account changes nothing. A
  // different number replaces the account as a whole: 8 has no name of its own, and must not
  // inherit '星野互动'.
  expect(shown).toEqual([
    [7n, '星野'],
    [7n, '星野传媒'],
    [7n, '星野传媒'],
    [7n, '星野互动'],
    [7n, '星野互动'],
    [8n, null],
  ])
})

test('only the last of several quick taps counts, and cancels the requests before it', async () => {
  const materials = await loaded()
  const before = ids(materials)
  // The delay of an hour means that the first two requests can end in time only by being
  // cancelled. The third finds the switch used up and is answered at once.
  await setSwitch({ path, delay: 3_600_000, times: 2 })
  const taps: Promise<void>[] = []
  // The delayed calls left after each tap: one after the first, then no switch at all. Waiting for
  // this ensures that each request is under way before the next tap cancels it.
  for (const left of [1, undefined, undefined]) {
    materials.sortBy(106)
    taps.push(materials.getNewData())
    // The request has reached the server.
    await expect.poll(slowCalls).toBe(left)
  }
  await Promise.all(taps)
  // Three taps on one indicator go from descending to ascending to no order, which is null here
  // and an empty `orderParam` in the request.
  expect(materials.order.value).toBeNull()
  expect(ids(materials)).toEqual(before)
  expect(await lastAsked()).toMatchObject({ orderParam: {} })
})

test('another account resets the filters, and drops the old figures even if it fails', async () => {
  const materials = await loaded()
  materials.sortBy(106)
  const [source] = moreFilters
  if (source) materials.filters.applyOption(source, { label: '墨匠', value: 2 })
  materials.selectAccount(otherAccount)
  await setSwitch({ path, refuse: true, times: 1 })
  await materials.getNewData()
  // Selecting the account has already dropped the rows, so the refusal leaves an empty list with a
  // failure.
  expect(materials.content.value).toMatchObject({ items: [], failure: { offline: false } })
  // After a failed first page, asking for more loads that page again and clears the failure.
  await materials.getMoreData()
  expect(materials.content.value).toMatchObject({ noMore: true, failure: null })
  expect(ids(materials)).toHaveLength(3)
  const { accountId } = otherAccount
  const asked = await lastAsked()
  expect(asked).toMatchObject({ baseParam: { accountId }, extParam: {}, orderParam: {} })
  // `toMatchObject` ignores additional parameters, so the absence of the old filter needs its own
  // check.
  expect(asked).not.toHaveProperty('baseParam.platformSourceId')
})

test('a failed refresh keeps the figures, unless the filters have changed', async () => {
  const materials = await loaded()
  const before = ids(materials)
  // Without `times`, this refuses every call until the switch is set again at the end of the test.
  await setSwitch({ path, refuse: true })
  await materials.getNewData()
  expect(ids(materials)).toEqual(before)
  materials.sortBy(106)
  await materials.getNewData()
  expect(ids(materials)).toEqual(before)
  // The rows kept are still in the order of the last answer, so the order shown goes back to that
  // one, here null.
  expect(materials.order.value).toBeNull()
  materials.filters.applyOption(firstIndustry, { label: '游戏', value: 1001 })
  await materials.getNewData()
  // Rows that belong to other filters would mislead, so they are dropped before the request is
  // sent.
  expect(ids(materials)).toEqual([])
  await setSwitch({ path })
})

test('figures are outdated on the next day', async () => {
  const materials = await loaded()
  expect(materials.answersOldQuestion()).toBe(false)
  // Only `Date` is replaced; timers go on as usual. The period's bounds are read anew, so they
  // differ from those of the answer although no filter was touched.
  vi.useFakeTimers({ toFake: ['Date'], now: getDayTs(1) })
  expect(materials.answersOldQuestion()).toBe(true)
  vi.useRealTimers()
})

test('a request contains the chosen filters with their units', async () => {
  const materials = new AnalyzePageBloc()
  const { filters } = materials
  // The option for a whole industry has the number of the industry itself, 1002, which is why no
  // second industry is sent.
  const all = { label: '全部', value: 1002 }
  filters.applyOption(firstIndustry, { label: '电商', value: 1002 })
  filters.applyOption(secondIndustry, all)
  const cost = moreFilters.find(({ title }) => title.startsWith('消耗'))
  // The last option is '5000w+', which has no upper bound, so the request below has no
  // `costTotalEnd`.
  const most = cost?.options?.at(-1)
  if (cost && most) filters.applyOption(cost, most)
  await materials.getNewData()
  const asked = await lastAsked()
  expect(asked).toMatchObject({ baseParam: { firstIndustryId: 1002 } })
  expect(asked).not.toHaveProperty('baseParam.secondIndustryId')
  expect(asked?.extParam).toEqual({ costTotalStart: 5000, costTotalType: 0, costTotalUnit: 1 })
})
