import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { awaitFilms } from '#app/cache/awaited_films.ts'
import { readVideoInfo } from '#app/model/video_info.ts'
import { MineMicroVideoBloc } from '#app/pages/mine/bloc/mine_micro_video_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { serverFault } from '#app/service/network/server_call.ts'

vi.mock(import('#app/service/network/http_service.ts'), async (original) => ({
  ...(await original()),
  requestMyVideos: vi.fn(async () => ({ data: [] })),
  pollingMircoVideos: vi.fn(),
}))
beforeEach(() => {
  vi.useFakeTimers()
  films.restart()
  vi.spyOn(AccountManager.instance, 'isLogin', 'get').mockReturnValue(true)
})
afterEach(() => {
  vi.useRealTimers()
})

const polls = vi.mocked(HttpService.pollingMircoVideos)
const films = new MineMicroVideoBloc()

test('a film that takes long to render is polled until it is done', async () => {
  polls.mockResolvedValue({ data: { finished: [], unfinishedIds: ['7'] } })
  await films.getNewData()
  await vi.advanceTimersByTimeAsync(10 * 60_000)
  expect(films.pollingSize.value).toBe(1)

  polls.mockResolvedValue({
    data: { finished: [readVideoInfo({ photoId: 7 })], unfinishedIds: [] },
  })
  await vi.advanceTimersByTimeAsync(30_000)
  expect(films.pollingSize.value).toBe(0)
  expect(films.content.value.items).toMatchObject([{ photoId: 7n }])
  polls.mockClear()
  await vi.advanceTimersByTimeAsync(10 * 60_000)
  expect(polls).not.toHaveBeenCalled()
})

test('an order is counted from the beginning, until its last film has come', async () => {
  const tell = (unfinishedIds: string[], ...finished: number[]) =>
    polls.mockResolvedValue({
      data: { unfinishedIds, finished: finished.map((photoId) => readVideoInfo({ photoId })) },
    })
  tell([])
  awaitFilms(null, 2, [null, null])
  await films.getNewData()
  for (const [told, count] of [
    [() => tell([]), 2],
    [() => tell(['8', '9']), 2],
    [() => tell(['9']), 2],
    [() => tell(['9'], 8), 1],
    [() => tell([]), 1],
    [() => tell([], 9), 0],
  ] as const) {
    told()
    await vi.advanceTimersByTimeAsync(6_000)
    expect(films.pollingSize.value).toBe(count)
  }
  expect(films.content.value.items).toMatchObject([{ photoId: 9n }, { photoId: 8n }])
})

test('an order whose films were finished while the app was hidden is no longer counted', async () => {
  const listed = [7]
  vi.mocked(HttpService.requestMyVideos).mockImplementation(async () => ({
    data: listed.map((photoId) => readVideoInfo({ photoId })),
  }))
  polls.mockResolvedValue({ data: { finished: [], unfinishedIds: [] } })
  await films.getNewData()
  // A film that has nothing to do with the order.
  listed.unshift(70)
  awaitFilms(null, 2, [null, null])
  await films.getNewData()
  expect(films.pollingSize.value).toBe(2)
  listed.unshift(9, 8)
  await films.getNewData()
  expect(films.pollingSize.value).toBe(0)
})

test('an order whose films were finished after the app had ended is no longer counted', async () => {
  const listed = [9, 8, 7].map((photoId) => readVideoInfo({ photoId }))
  vi.mocked(HttpService.requestMyVideos).mockImplementation(async (_page, _type, options) => {
    options?.onCopy?.(listed.slice(2))
    return { data: listed }
  })
  polls.mockResolvedValue({ data: { finished: [], unfinishedIds: [] } })
  awaitFilms(null, 2, [null, null])
  await films.getNewData()
  expect(films.pollingSize.value).toBe(0)
})

test('an order stays awaited when the list cannot be read at first', async () => {
  const list = vi.mocked(HttpService.requestMyVideos)
  list.mockResolvedValue({ failure: serverFault })
  polls.mockResolvedValue({ data: { finished: [], unfinishedIds: [] } })
  awaitFilms(null, 2, [null])
  await films.getNewData()
  await vi.advanceTimersByTimeAsync(3_000)
  list.mockResolvedValue({ data: [readVideoInfo({ photoId: 7 })] })
  await vi.advanceTimersByTimeAsync(6_000)
  expect(films.content.value.items).toHaveLength(1)
  expect(films.pollingSize.value).toBe(1)
})
