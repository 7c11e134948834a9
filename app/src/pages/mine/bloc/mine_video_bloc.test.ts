/*
 * Runs MineVideoBloc against a mocked server to check paging, deletion, renewal and the wait for
 * films that the server does not list yet. Each test makes the mocked list request answer as its
 * server would, drives a new bloc, and reads the list or the request count. Awaited films and
 * appState live outside the bloc and outlast a test, so the three tests that await a film use the
 * source types 3, 2 and 1.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { awaitFilms } from '#app/cache/awaited_films.ts'
import { readVideoInfo } from '#app/model/video_info.ts'
import { MineVideoBloc } from '#app/pages/mine/bloc/mine_video_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { appState } from '#packages/page_lifecycle/index.ts'

// The other exports stay real, since the bloc also computes with myVideosPageSize from this
// module.
vi.mock(import('#app/service/network/http_service.ts'), async (original) => ({
  ...(await original()),
  requestMyVideos: vi.fn(),
  mircoDeleteVideo: vi.fn(),
}))
// Without a login, getNewData would only clear the list.
beforeEach(() => {
  vi.spyOn(AccountManager.instance, 'isLogin', 'get').mockReturnValue(true)
})

afterEach(() => {
  vi.useRealTimers()
})

const requests = vi.mocked(HttpService.requestMyVideos)

test('a short page is followed by the next one, and not requested again', async () => {
  // The first page has lost a film that cannot be read.
  const pages = [14, 15, 3, 0]
  // Ids such as 100 to 113 and 200 to 214 never repeat across pages, so merging drops none: 14 +
  // 15 + 3 = 32.
  requests.mockImplementation(async (page) => ({
    data: Array.from({ length: pages[page - 1] ?? 0 }, (_, index) =>
      readVideoInfo({ photoId: 100 * page + index }),
    ),
  }))
  const films = new MineVideoBloc(3)
  await films.getNewData()
  while (!films.content.value.noMore) await films.getMoreData()
  expect(requests.mock.calls.map(([page]) => page)).toEqual([1, 2, 3, 4])
  expect(films.content.value.items).toHaveLength(32)
})

test('a deletion hides no films behind a page with some that cannot be read', async () => {
  const stored = Array.from({ length: 50 }, (_, index) => index + 1)
  const unreadable = [5, 16, 31]
  requests.mockImplementation(async (page) => ({
    data: stored
      .slice(15 * (page - 1), 15 * page)
      .filter((photoId) => !unreadable.includes(photoId))
      .map((photoId) => readVideoInfo({ photoId })),
  }))
  vi.mocked(HttpService.mircoDeleteVideo).mockImplementation(async (id) => {
    // The bloc passes the id as a string, but indexOf compares strictly with the stored numbers.
    stored.splice(stored.indexOf(Number(id)), 1)
    return { data: undefined }
  })
  const films = new MineVideoBloc(3)
  await films.getNewData()
  const [first] = films.content.value.items
  // Not awaited: the next page request itself waits for pending deletions. Afterwards page 2
  // starts at film 17 instead of 16.
  if (first) films.deleteVideo(first)
  while (!films.content.value.noMore) await films.getMoreData()
  // 50 stored, less 3 unreadable and 1 deleted.
  expect(films.content.value.items).toHaveLength(46)
})

test('a list is complete, and not loading, when another phone has deleted all its films', async () => {
  requests.mockResolvedValueOnce({ data: [readVideoInfo({ photoId: 7 })] })
  const films = new MineVideoBloc(3)
  await films.getNewData()
  requests.mockResolvedValue({ data: [] })
  await films.renew()
  expect(films.model).toMatchObject({ state: 'loaded', data: [] })
})

test('an exported film is looked for until the server lists it, but not while the app is hidden', async () => {
  vi.useFakeTimers()
  const listed = [7]
  requests.mockImplementation(async () => ({
    data: listed.map((photoId) => readVideoInfo({ photoId })),
  }))
  const films = new MineVideoBloc(3)
  await films.getNewData()
  // Must name the user id and source type under which the bloc looks up its awaited films.
  awaitFilms(null, 3, ['900'])
  await vi.advanceTimersByTimeAsync(20_000)
  expect(films.content.value.items).toHaveLength(1)

  requests.mockClear()
  appState.value = 'paused'
  await vi.advanceTimersByTimeAsync(20_000)
  expect(requests).not.toHaveBeenCalled()
  appState.value = 'resumed'
  listed.unshift(900)
  // About 40 seconds into the wait, the pause is a tenth of that, 4 seconds, so 5 are enough for
  // one look.
  await vi.advanceTimersByTimeAsync(5_000)
  expect(films.content.value.items).toMatchObject([{ photoId: 900n }, { photoId: 7n }])

  requests.mockClear()
  await vi.advanceTimersByTimeAsync(3_600_000)
  // Listing film 900 ended the wait, and with it the loop.
  expect(requests).not.toHaveBeenCalled()
})

test('a slow page does not take away a film that the server has listed meanwhile', async () => {
  vi.useFakeTimers()
  const pageOf = (...ids: number[]) => ({ data: ids.map((photoId) => readVideoInfo({ photoId })) })
  requests.mockResolvedValue(pageOf(900, 7))
  // Answers the first request only, which is that of getNewData. The look at 3 seconds finds the
  // list still loading and adds nothing; the one at 6 adds film 900.
  requests.mockImplementationOnce(async () => {
    await new Promise((resolve) => setTimeout(resolve, 4_000))
    return pageOf(7)
  })
  awaitFilms(null, 2, ['900'])
  const films = new MineVideoBloc(2)
  // Awaiting this would hang, as the page arrives only when the fake clock advances.
  void films.getNewData()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(films.content.value.items).toMatchObject([{ photoId: 900n }, { photoId: 7n }])
})

test('a film that the server never lists is looked for less and less often, and then given up', async () => {
  vi.useFakeTimers()
  requests.mockResolvedValue({ data: [] })
  awaitFilms(null, 1, ['900'])
  await new MineVideoBloc(1).getNewData()
  const requestsIn = async (minutes: number) => {
    requests.mockClear()
    await vi.advanceTimersByTimeAsync(minutes * 60_000)
    return requests.mock.calls.length
  }
  const atFirst = await requestsIn(1)
  // Pauses of 3 seconds, growing after half a minute, give about 17 looks.
  expect(atFirst).toBeGreaterThan(15)
  // The pause reaches its limit of 15 seconds after 150 seconds. A constant 3 would make some 300
  // requests in these 15 minutes.
  expect(atFirst + (await requestsIn(14))).toBeLessThan(80)
  // Leaves a minute uncounted in which the wait may end.
  await requestsIn(1)
  expect(await requestsIn(600)).toBe(0)
})
