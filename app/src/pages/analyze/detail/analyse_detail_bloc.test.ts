/*
 * Loads the figures of an ad from a sample server, and checks that one failed part leaves the
 * others alone and can be loaded again. Each switch here has `times: 1`, so it hits a single call
 * and the repeated one gets through. The last two tests replace the requests with fixed replies,
 * to see what is asked and what is read from incomplete data. The login before all tests serves
 * those that use the server.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { AnalyseDetailBloc } from '#app/pages/analyze/detail/analyse_detail_bloc.ts'
import * as AnalyseDetailChartNetwork from '#app/pages/analyze/detail/base/analyse_detail_chart_network.ts'
import {
  AnalyseDetailTabRowDataManager,
  topOf,
} from '#app/pages/analyze/detail/row/tab/analyse_detail_tab_row_data_manager.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { dataOf } from '#app/service/network/testing/data_of.ts'
import { replyWith } from '#app/service/network/testing/reply.ts'
import { initNetWork } from '#app/start_network.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { materials } from '#sample_server/content/materials.ts'
import { idOf } from '#sample_server/ids.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

const { origin, deviceSettings, setSwitch } = await startServer()
startDevice(deviceSettings)
beforeAll(async () => {
  initNetWork()
  const login = await dataOf(HttpService.loginInWithPassword('13800000001', 'plumo-1'))
  AccountManager.instance.user = loggedInUser(login)
})

const path = '/rest/creative/statistics/asset/analysis/app'
/**
 * The switches that still have calls to affect; the list is empty once they are used up.
 */
const switches = async () => (await fetch(`${origin}/_switches`)).json()
const materialId = (place: number) => idOf(materials[place]?.id ?? 0)

test('a month that fails to load does not affect the week, and can be loaded again', async () => {
  const timeType = '2'
  // The fields narrow the refusal to the month of the line chart, so the week and the other charts
  // load normally.
  await setSwitch({ path: `${path}/effect`, refuse: true, times: 1, fields: { timeType } })
  const ad = new AnalyseDetailBloc(materialId(0))
  await ad.loadingData()
  expect(ad.info.value?.data?.photoId).toBe(materialId(0))
  const { week, month } = ad.line.answers.value
  expect(week?.data?.[0]?.indicatorDots).toHaveLength(7)
  expect(month?.failure).toBeDefined()
  expect(ad.overview.answers.value.month?.data?.groups).toHaveLength(2)
  expect(ad.radar.answers.value.month?.data?.myBehaviorGroups).toHaveLength(3)

  // Not awaited yet: the next line must see that the old failure is cleared as soon as loading
  // starts.
  const again = ad.line.preLoadData('month')
  expect(ad.line.answers.value).toEqual({ week, month: null })
  await again
  // The very same object, so reloading the month has not touched the week.
  expect(ad.line.answers.value.week).toBe(week)
  expect(ad.line.answers.value.month?.data?.[0]?.indicatorDots.length).toBeGreaterThan(7)
})

test('a late failure does not replace newer data', async () => {
  const { line } = new AnalyseDetailBloc(materialId(2))
  const fields = { timeType: '1' }
  await setSwitch({ path: `${path}/effect`, refuse: true, delay: 200, times: 1, fields })
  const first = line.preLoadData('week')
  // The first request must have taken the refusal before the second is sent; otherwise the second
  // could be the one refused.
  await expect.poll(switches).toEqual([])
  await line.preLoadData('week')
  // The refusal arrives about 200 ms late, after the newer data, and must be ignored.
  await first
  expect(line.answers.value.week?.data).toHaveLength(5)
})

test('refused counts can be loaded again, together with the lists of the best', async () => {
  await setSwitch({ path: `${path}/use/info`, refuse: true, times: 1 })
  const manager = new AnalyseDetailTabRowDataManager(materialId(1))
  await manager.loadData()
  expect(manager.uses.value.counts?.failure).toBeDefined()

  // Places count from 0 in the manager but from 1 in the request, so type 4 is place 3 below.
  const fields = { timeType: 1, type: 4 }
  await setSwitch({ path: `${path}/use/top`, refuse: true, times: 1, fields })
  await manager.loadData()
  expect(manager.uses.value.counts?.data).toHaveLength(4)
  expect(topOf(manager.uses.value, 'week', 3)?.failure).toBeDefined()
  await manager.preLoadData('week', 3)
  expect(topOf(manager.uses.value, 'week', 3)?.data?.optimals[0]?.url).toMatch(/^http/)
  // Four kinds with two lists each, including the one that was refused first.
  expect(manager.uses.value.tops.size).toBe(8)
})

test('asks for the best of each kind by its place, whatever its code in the reply', async () => {
  replyWith({ result: 1, data: { useRatioInfos: [{ type: 4 }, { type: 1 }] } })
  await new AnalyseDetailTabRowDataManager(1n).loadData()
  const { calls } = vi.mocked(HttpManager.instance.request).mock
  const bodies = calls.map(([{ fields }]) => fields?.body)
  vi.restoreAllMocks()
  // The reply has the codes 4 and 1, yet the requests say 1 and 2, twice each. The request for the
  // counts has no type and adds nothing to the list.
  expect(bodies.flatMap((body) => body?.type ?? [])).toEqual([1, 1, 2, 2])
})

// `overview` and `line` tell whether each reader finds data in the same reply. An empty list
// counts as data, while a text in place of a number makes the whole reply unreadable for both.
test.each([
  { name: 'data beside a refusal', result: 7, data: { groups: [] }, overview: true, line: false },
  { name: 'no data', result: 1, data: null, overview: false, line: false },
  { name: 'empty data', result: 1, data: { assetsEffectInfo: [] }, overview: true, line: true },
  {
    name: 'a text in place of a number',
    result: 1,
    data: {
      groups: [{ indicators: [{ number: '3' }] }],
      assetsEffectInfo: [{ indicatorDots: [{ y: '3' }] }],
    },
    overview: false,
    line: false,
  },
])('reads what it can of a reply with $name', async ({ result, data, overview, line }) => {
  replyWith({ result, data })
  const { getAnalyseDetailOverview, getAnalyseLineInfo } = AnalyseDetailChartNetwork
  // Both requests must finish before the mocks are restored.
  const hasData = [
    (await getAnalyseDetailOverview(1n, 'week')).data,
    (await getAnalyseLineInfo(1n, 'week')).data,
  ].map(Boolean)
  vi.restoreAllMocks()
  expect(hasData).toEqual([overview, line])
})
