/*
 * Loads real lists from a sample server and checks what they show while pages are late, refused,
 * stored or repeated. A test changes the next answers for a path with setSwitch, and reads in the
 * server's log which pages were asked for. Server, device and stored pages are shared by the whole
 * file, so beforeEach clears the stored pages and notes where the log stands.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { SortTabBloc } from '#app/blocs/sort_tab_bloc.ts'
import { VideoListBloc } from '#app/blocs/video_list_bloc.ts'
import { unfiltered } from '#app/model/filter_condition.ts'
import { TemplateList } from '#app/pages/creation/bloc/template_list.ts'
import { HotVideoBloc } from '#app/pages/home/bloc/hotvideo_bloc.ts'
import { initNetWork } from '#app/start_network.ts'
import { networkSwitchChannel } from '#host/device/connectivity.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { hostService } from '#platform/host_service.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

/**
 * The order matters: the device needs the settings of the running server, and initNetWork runs
 * after both.
 */
const { origin, deviceSettings, setSwitch } = await startServer()
startDevice(deviceSettings)
beforeAll(initNetWork)

const { setConnection } = hostService(networkSwitchChannel)

const ads = '/rest/vistaStudio/inspired/list'
const hotVideos = '/rest/vistaStudio/hotPhoto/list'

/**
 * The server's log grows through the whole file. A test's own calls begin at this index.
 */
let callsBefore = 0
async function calls(): Promise<{ fields: Record<string, unknown> }[]> {
  return (await (await fetch(`${origin}/_calls`)).json()) as []
}
/** The fields of the requests in this test, in the order of the server's answers. */
const asked = async (...names: string[]) =>
  (await calls()).slice(callsBefore).map(({ fields }) => names.map((name) => fields[name]))

beforeEach(async () => {
  // A page stored by an earlier test could otherwise be shown in a list that should start empty.
  await HttpManager.instance.cache.clearCache()
  callsBefore = (await calls()).length
})

const ids = ({ content: { value } }: VideoListBloc | HotVideoBloc) =>
  value.items.map(({ photoId }) => photoId)

test('a late page of the old filter or search does not get into the new list', async () => {
  const filterBar = new SortTabBloc()
  const feed = new VideoListBloc(filterBar)
  await feed.getNewData()
  await setSwitch({ path: ads, times: 1, delay: 200 })
  // Not awaited: this second page of the unsorted list is still on its way when the filter
  // changes.
  const late = feed.getMoreData()
  filterBar.confirm({ sortOrder: { name: '消耗金额', id: 5n } })
  // The feed is emptied at once, without waiting for an answer, so the next getMoreData asks for
  // page 1 of the new order.
  expect(feed.content.value.items).toEqual([])
  await feed.getMoreData()
  const sorted = ids(feed)
  expect(sorted).toHaveLength(30)
  await late
  expect(ids(feed)).toEqual(sorted)
  // Page 2 must follow the sorted page 1. Had the late page counted, the list would go on at the
  // wrong place.
  await feed.getMoreData()
  expect(ids(feed).slice(0, 30)).toEqual(sorted)
  // The late page may arrive before or after the others.
  expect((await asked('pageNum', 'inspiredSortTypeId')).toSorted()).toEqual([
    ['1', '0'],
    ['1', '5'],
    ['2', '0'],
    ['2', '5'],
  ])

  await setSwitch({ path: ads, times: 1, delay: 100 })
  const search = feed.getNewData('手机')
  // The restart makes the running search obsolete, so its answer must not fill the list.
  feed.restart()
  await search
  expect(feed.content.value.items).toEqual([])
})

test('videos of the old ranking count as outdated until those of the new one come', async () => {
  const videos = new HotVideoBloc()
  await videos.getNewData()
  const before = ids(videos)
  const coming = videos.getNewData('comment')
  expect(ids(videos)).toEqual(before)
  expect(videos.content.value.isOutdated).toBe(true)
  await coming
  expect(videos.content.value.isOutdated).toBe(false)
  // A refresh of the same ranking leaves the videos valid while it runs.
  const again = videos.getNewData()
  expect(videos.content.value.isOutdated).toBe(false)
  await again
})

test('each page is loaded once, however often more is requested', async () => {
  const feed = new VideoListBloc()
  await Promise.all([feed.getNewData(), feed.getMoreData()])
  // A page has 30 videos, so 28 is the last but one and loads nothing, while 29 is the last and
  // starts page 2.
  feed.updateCurrentPlayIndex(28)
  expect(feed.content.value.isLoading).toBe(false)
  feed.updateCurrentPlayIndex(29)
  // Both calls find page 2 on its way and wait for it, hence 60 videos and not more.
  await Promise.all([feed.getMoreData(), feed.getMoreData()])
  expect(ids(feed)).toHaveLength(60)
  while (!feed.content.value.noMore) await feed.getMoreData()
  expect(new Set(ids(feed)).size).toBe(feed.content.value.items.length)
  expect(await asked('pageNum')).toEqual([['1'], ['2'], ['3'], ['4']])
})

test('a page that has failed can be asked for again; the list stays', async () => {
  const feed = new VideoListBloc()
  // The first round refuses page 1 of an empty list, the second page 2 of a list with 30 videos.
  // Each time the next getMoreData asks for the same page again.
  for (const length of [30, 60]) {
    const before = ids(feed)
    await setSwitch({ path: ads, times: 1, refuse: true })
    await feed.getMoreData()
    expect(feed.content.value).toMatchObject({
      isLoading: false,
      noMore: false,
      failure: { offline: false },
    })
    expect(ids(feed)).toEqual(before)
    await feed.getMoreData()
    expect(feed.content.value).toMatchObject({ noMore: false, failure: null })
    expect(ids(feed)).toHaveLength(length)
  }
})

test('the stored page is shown until the new one comes, or if none comes', async () => {
  const path = '/rest/vistaStudio/template/cursor/list'
  const industry = { id: 0n, name: '全部' }
  // This list only fills the store; the next one is new and has nothing else to show early.
  await new TemplateList(industry).loadWith(unfiltered)

  const templates = new TemplateList(industry)
  const early: string[] = []
  // Items in a new list that is still loading can only be the stored copy.
  templates.content.listen(({ items, isLoading }) => {
    if (isLoading && items.length > 0) early.push(items.map(({ id }) => id).join())
  })
  await templates.loadWith(unfiltered)
  expect(early).toEqual([templates.content.value.items.map(({ id }) => id).join()])
  expect(templates.content.value.items).toHaveLength(20)
  await templates.getMoreData()
  // 40 different ids show that the second page follows the first, although that one came twice, as
  // a copy and from the server.
  expect(new Set(templates.content.value.items.map(({ id }) => id)).size).toBe(40)

  const refused = new TemplateList(industry)
  await setSwitch({ path, times: 1, refuse: true })
  await refused.loadWith(unfiltered)
  expect(refused.content.value).toMatchObject({ failure: { offline: false }, noMore: false })
  expect(refused.content.value.items).toHaveLength(20)
})

test('a complete list stays as it is when it cannot be refreshed', async () => {
  const path = '/rest/vistaStudio/template/cursor/list'
  const templates = new TemplateList({ id: 92n, name: '摄影' })
  await templates.loadWith(unfiltered)
  const complete = templates.content.value
  expect(complete).toMatchObject({ noMore: true, failure: null })
  // Without a stored page the refused refresh has nothing to fall back on.
  await HttpManager.instance.cache.clearCache()
  await setSwitch({ path, times: 1, refuse: true })
  await templates.getNewData()
  // The refusal is used up by now, so a request made here would succeed and clear the failure. A
  // list at its end makes none.
  await templates.getMoreData()
  expect(templates.content.value).toMatchObject({ ...complete, failure: { offline: false } })
})

test('without a network a new list has the old page, and a refresh fails', async () => {
  const feed = new VideoListBloc()
  await feed.getNewData()
  await feed.getMoreData()
  const before = ids(feed)
  await setConnection('none')
  // A list that has items keeps both pages and reports the failure. The new list below takes the
  // stored first page and reports none.
  await feed.getNewData()
  expect(feed.content.value.failure).toMatchObject({ offline: true })
  expect(ids(feed)).toEqual(before)

  const fresh = new VideoListBloc()
  await fresh.getNewData()
  expect(fresh.content.value.failure).toBe(null)
  expect(ids(fresh)).toEqual(before.slice(0, 30))
  // Later tests share this connection and need the network.
  await setConnection('wifi')
})

test('the feed of the home tab begins with the ads shown there', async () => {
  const feed = new VideoListBloc()
  await feed.getNewData()
  const homeAds = feed.content.value.items.slice(0, 8)
  feed.restart(homeAds)
  feed.updateCurrentPlayIndex(7)
  await feed.getMoreData()
  expect(feed.content.value.items.slice(0, 8)).toEqual(homeAds)
  // 30 and not 38: the eight ads are part of the page that comes, and are not added a second time.
  expect(feed.content.value.items).toHaveLength(30)
})

test('further popular videos come from the ranking that is shown', async () => {
  const hotVideo = new HotVideoBloc()
  await hotVideo.getNewData()
  await hotVideo.getNewData('like')
  hotVideo.updateCurrentPlayIndex(18)
  await hotVideo.getMoreData()
  const likes = hotVideo.content.value.items.map(({ likeTimes }) => likeTimes ?? 0)
  expect(likes).toHaveLength(40)
  // A second page from another ranking would break the descending order.
  expect(likes).toEqual(likes.toSorted((one, other) => other - one))

  await setSwitch({ path: hotVideos, times: 1, refuse: true })
  const failed = hotVideo.getNewData('comment')
  expect(hotVideo.content.value.items).toHaveLength(40)
  await failed
  // Videos of the old ranking stay while the new one loads, but are dropped when it fails, as they
  // do not belong to it. The list is not at its end, so getMoreData can load the first 20 of the
  // new ranking.
  expect(hotVideo.content.value).toMatchObject({ noMore: false, items: [] })
  await hotVideo.getMoreData()
  expect(hotVideo.content.value.items).toHaveLength(20)
})
