/*
 * Checks the home tab's content and its hot videos against a sample server, through the app's real
 * HTTP service. The module starts the server, passes the settings it returns to the device, and
 * sets up the network before the first test. The tests build their own blocs and lists but share
 * one HTTP cache.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { HomeBloc } from '#app/pages/home/bloc/home_bloc.ts'
import { HomeHotVideos } from '#app/pages/home/bloc/home_hot_videos.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { initNetWork } from '#app/start_network.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

const { deviceSettings, setSwitch } = await startServer()
startDevice(deviceSettings)
beforeAll(initNetWork)
// Otherwise a response stored by one test could be shown to the next.
beforeEach(() => HttpManager.instance.cache.clearCache())

const home = '/rest/vista/studio/home/v1'

test('a failed refresh of the home tab is told, and keeps its content', async () => {
  const bloc = new HomeBloc()
  // Only one request is refused, so the second getData succeeds without switching the server back.
  await setSwitch({ path: home, times: 1, refuse: true })
  await bloc.getData()
  expect(bloc.sections.value).toMatchObject({ items: null, failure: { offline: false } })
  await bloc.getData()
  const { items } = bloc.sections.value
  expect(items?.length).toBeGreaterThan(3)
  // With the cache empty, the items that survive the refused refresh can only come from the bloc's
  // own state.
  await HttpManager.instance.cache.clearCache()
  await setSwitch({ path: home, times: 1, refuse: true })
  await bloc.getData()
  // The same array, not just an equal one: a failure copies the old state and replaces only its
  // failure.
  expect(bloc.sections.value.items).toBe(items)
})

test('the hot videos in the player continue the section of the home tab', async () => {
  const bloc = new HomeBloc()
  await bloc.getData()
  const section = bloc.sections.value.items?.find(({ mode }) => mode === 'hotVideo')
  // Also narrows the type, so that the items below are known to be videos.
  if (section?.mode !== 'hotVideo') throw new Error('the server has no hot videos')
  const { length } = section.items
  const videos = new HomeHotVideos(section.items, 0)
  // Loading starts at the second to last video. With five videos, index 2 requests nothing and
  // index 3 does.
  videos.updateCurrentPlayIndex(length - 3)
  expect(videos.content.value.isLoading).toBe(false)
  videos.updateCurrentPlayIndex(length - 2)
  // The load started above isn't awaited there, so the test waits here. The expected length leaves
  // room for one added page only.
  await videos.getMoreData()
  const ids = videos.content.value.items.map(({ photoId }) => photoId)
  expect(ids).toHaveLength(2 * length)
  // Another video has risen to the top since, which has moved the last one to the next page.
  expect(ids[length]).toBe(ids[length - 1])
  // The repeated video stays in the list: five per page give ten ids, nine of them distinct.
  expect(new Set(ids).size).toBe(2 * length - 1)
})

test('a last page that is not full ends the hot videos in the player', async () => {
  const page = { pageNum: 1, pageSize: 5, sortType: 1 }
  const { data: section = [] } = await HttpService.requestHotVideoData(page)
  const videos = new HomeHotVideos(section, 0)
  while (!videos.content.value.noMore) await videos.getMoreData()
  const ids = videos.content.value.items.map(({ photoId }) => photoId)
  // A remainder shows that the last page was short, which is what ended the loop.
  expect(ids.length % page.pageSize).toBeGreaterThan(0)
  expect(new Set(ids).size).toBe(ids.length - 1)
})
