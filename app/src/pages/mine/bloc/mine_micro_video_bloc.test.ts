/*
 * Tests how ordered films are counted while they render and then join the list, against a server
 * simulated with fake timers. Each `Film` says when the server names it as unfinished, returns it
 * to polls and lists it, so a test sets these times, moves the clock with `waitUntil` and compares
 * `shown()`. One bloc serves all the tests. It is restarted before each, with a new user, so that
 * no awaited film carries over.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { awaitedFilms, awaitFilms, doubtOrder } from '#app/cache/awaited_films.ts'
import { readVideoInfo } from '#app/model/video_info.ts'
import { MineMicroVideoBloc } from '#app/pages/mine/bloc/mine_micro_video_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import * as HttpService from '#app/service/network/http_service.ts'

// The functions read `server` and the clock only when they are called, so the constants below may
// be declared later. The list has pages of 15. A poll returns only finished films whose ids it
// asks for, in reverse order, and names those whose time span includes the present, without its
// end.
vi.mock(import('#app/service/network/http_service.ts'), async (original) => ({
  ...(await original()),
  requestMyVideos: vi.fn(async (page) => ({
    data: filmsWith(({ listed }) => listed <= seconds()).slice(15 * (page - 1), 15 * page),
  })),
  pollingMircoVideos: vi.fn(async (ids = []) => ({
    data: {
      finished: filmsWith(
        ({ id, finished }) => finished <= seconds() && ids.includes(`${id}`),
      ).reverse(),
      unfinishedIds: server
        .filter(({ named: [from, until] }) => from <= seconds() && seconds() < until)
        .map(({ id }) => `${id}`),
    },
  })),
  mircoDeleteVideo: vi.fn(async () => ({ data: undefined })),
}))

/** All times in seconds since the start of the test. */
interface Film {
  readonly id: number
  /** While the server names it as unfinished. */
  readonly named: readonly [from: number, until: number]
  /**
   * From then on a poll that asks for the id gets the film; `Infinity` means that rendering fails.
   */
  readonly finished: number
  /**
   * From then on the list of the user's films has it, which may be later than the polls do.
   */
  readonly listed: number
}

/**
 * Its empty span means that no poll ever names it; only the list tells of it.
 */
const old: Film = { id: 7, named: [0, 0], finished: 0, listed: 0 }
/**
 * Newest first, as the list is cut into pages in this order. New films are therefore put in front.
 */
let server: Film[] = []
const seconds = () => performance.now() / 1000
const filmsWith = (fits: (film: Film) => boolean) =>
  server.filter(fits).map(({ id }) => readVideoInfo({ photoId: id }))

const films = new MineMicroVideoBloc()
/**
 * The count of films being rendered, then the ids in the list: `[1, 7n]` is one awaited film and
 * film 7.
 */
const shown = () => [films.pollingSize.value, ...films.content.value.items.map(films.idOf)]
const waitUntil = (second: number) => vi.advanceTimersByTimeAsync((second - seconds()) * 1000)
const requestCount = () =>
  vi.mocked(HttpService.requestMyVideos).mock.calls.length +
  vi.mocked(HttpService.pollingMircoVideos).mock.calls.length

let userId = 0
/**
 * Orders one film. Its id is null until the server has named it.
 */
const order = () => awaitFilms(`${userId}`, 2, [null])
const awaitedIds = () => awaitedFilms(`${userId}`, 2).map(({ id }) => id)

beforeEach(async () => {
  // Comes first, so that the clock of `seconds` starts at 0 before anything is requested.
  vi.useFakeTimers()
  vi.clearAllMocks()
  AccountManager.instance.user = loggedInUser({ userId: ++userId, 'brindle.lumex_st': 'token' })
  server = [old]
  films.restart()
  await films.getNewData()
})
afterEach(() => {
  vi.useRealTimers()
})

test('ordered films are counted while they are rendered, and stay once a poll has told of them', async () => {
  server = [{ id: 8, named: [1, 20], finished: 28, listed: 45 }, old]
  order()
  await waitUntil(0.1)
  expect(shown()).toEqual([1, 7n])
  await waitUntil(10)
  expect(shown()).toEqual([1, 7n])

  order()
  server.unshift({ id: 9, named: [10, 32], finished: 40, listed: 50 })
  // Film 8 is no longer named since 20 and not finished until 28, but still counts in this gap.
  await waitUntil(26)
  expect(shown()).toEqual([2, 7n])
  await waitUntil(36)
  // Polls have told of film 8 since 28, though the list has it only from 45.
  expect(shown()).toEqual([1, 8n, 7n])
  // This answer lacks film 8, which must not vanish with it.
  await films.getNewData()
  expect(shown()).toEqual([1, 8n, 7n])
  // The next start of the app.
  films.restart()
  await films.getNewData()
  await waitUntil(37)
  expect(shown()).toEqual([1, 8n, 7n])
  await waitUntil(49)
  expect(shown()).toEqual([0, 9n, 8n, 7n])
  // Both films are listed by now, at 45 and 50, so nothing has to be remembered any more.
  await waitUntil(70)
  expect(awaitedIds()).toEqual([])
})

test('a film that takes long to render is counted until it is there', async () => {
  server.unshift({ id: 8, named: [1, 600], finished: 608, listed: 612 })
  order()
  // Drops repeats and keeps the order of first appearance, so any state between the two expected
  // ones would show, such as a count of 0 without film 8.
  const states = new Set<string>()
  for (let second = 5; second < 640; second++) {
    await waitUntil(second)
    states.add(String(shown()))
  }
  expect([...states]).toEqual(['1,7', '0,8,7'])
})

test('an order that may not have reached the server is counted once its films are named', async () => {
  server.unshift({ id: 8, named: [5, 30], finished: 31, listed: 31 })
  order()
  doubtOrder(`${userId}`, 2)
  await waitUntil(4)
  // Unlike a certain order, a doubtful one does not count before its film is named, here at 5.
  expect(shown()).toEqual([0, 7n])
  await waitUntil(10)
  expect(shown()).toEqual([1, 7n])
})

test('a slow list does not delay the films of which polls tell', async () => {
  server.unshift({ id: 8, named: [0, 8], finished: 8, listed: Infinity })
  // This list request never ends, and film 8 is never listed, so only a poll can bring it.
  vi.mocked(HttpService.requestMyVideos).mockImplementationOnce(() => new Promise(() => {}))
  order()
  await waitUntil(10)
  expect(shown()).toEqual([0, 8n, 7n])
})

test('films stay counted when the user comes back to the app, which has not polled meanwhile', async () => {
  server.unshift({ id: 8, named: [0, 90], finished: 98, listed: 99 })
  order()
  await waitUntil(10)
  // Moves the date by a minute, but neither the timers nor `seconds`, as if the app had been
  // suspended.
  vi.setSystemTime(Date.now() + 60_000)
  // The next poll stays unanswered, so the count has to survive without news.
  vi.mocked(HttpService.pollingMircoVideos).mockReturnValueOnce(new Promise(() => {}))
  await films.renew()
  expect(shown()).toEqual([1, 7n])
})

test('films are not counted for ever when the server answers no more', async () => {
  server.unshift({ id: 8, named: [0, 90], finished: 98, listed: Infinity })
  order()
  await waitUntil(10)
  const failure = { message: '网络连接失败', offline: true }
  vi.mocked(HttpService.pollingMircoVideos).mockResolvedValue({ failure })
  // Clearing the mocks before the next test would keep this failing answer, so it is reset here.
  onTestFinished(() => void vi.mocked(HttpService.pollingMircoVideos).mockReset())
  // The last good answer came about 10 seconds in. The count is given up between 14 and 16
  // minutes.
  await waitUntil(14 * 60)
  expect(shown()).toEqual([1, 7n])
  await waitUntil(16 * 60)
  expect(shown()).toEqual([0, 7n])
})

test('a film that has failed is counted no longer, and looked for less and less often', async () => {
  server.unshift({ id: 8, named: [0, 12], finished: Infinity, listed: Infinity })
  order()
  await waitUntil(10)
  expect(shown()).toEqual([1, 7n])
  await waitUntil(40)
  expect(shown()).toEqual([0, 7n])
  await waitUntil(15 * 60)
  // Over 15 minutes this is less than one request in 8 seconds on average.
  expect(requestCount()).toBeLessThan(110)
  await waitUntil(16 * 60)
  // From here only new requests are counted, and there must be none for 44 minutes.
  vi.clearAllMocks()
  await waitUntil(60 * 60)
  expect(requestCount()).toBe(0)
})

test('a film that is deleted before the server lists it is no longer awaited', async () => {
  server.unshift({ id: 8, named: [0, 5], finished: 8, listed: 30 })
  order()
  await waitUntil(13)
  // Film 8, which a poll has brought at the top, while the list lacks it until 30.
  const [film] = films.content.value.items
  if (film) films.deleteVideo(film)
  expect(shown()).toEqual([0, 7n])
  expect(awaitedIds()).toEqual([])
})

test('a film that no poll has named joins the list while others are rendered', async () => {
  // Only the list can tell of film 10, although film 11 keeps the polls busy.
  server.unshift({ id: 10, named: [0, 0], finished: 5, listed: 5 })
  server.unshift({ id: 11, named: [1, 30], finished: 31, listed: 31 })
  order()
  await waitUntil(10)
  expect(shown()).toEqual([1, 10n, 7n])
})

/**
 * The ids count down from `firstId`, so the newest comes first: 212 gives 212 to 201.
 */
const twelveFilms = (firstId: number, finished: number): Film[] =>
  Array.from({ length: 12 }, (_, index) => ({
    id: firstId - index,
    named: [1, finished],
    finished,
    listed: finished,
  }))

test('the newest films stay first when more are finished than a page holds', async () => {
  server = [...twelveFilms(212, 10), ...twelveFilms(112, 7), old]
  order()
  await waitUntil(14)
  await films.getNewData()
  await waitUntil(20)
  // The count and a page of 15: films 212 to 201, then 112 to 110, although the latter were
  // finished first.
  expect(shown().slice(0, 16)).toEqual([0, ...server.slice(0, 15).map(({ id }) => BigInt(id))])
})

test('the newest films are first when the user comes back after many have been finished', async () => {
  server = [...twelveFilms(412, 7), ...twelveFilms(312, 7), old]
  order()
  await waitUntil(10)
  await films.renew()
  // All 25 films are there, more than the 15 of a page, with no gap between new and old.
  expect(shown()).toEqual([0, ...server.map(({ id }) => BigInt(id))])
  expect(awaitedIds()).toEqual([])
})

test('the newest films are first when an order was finished before the server had named its films', async () => {
  // No poll names these, so the bloc can learn of them only from the list. `as const` keeps the
  // span a pair.
  const unnamed = twelveFilms(612, 13).map((film) => ({ ...film, named: [0, 0] as const }))
  server = [...unnamed, ...twelveFilms(512, 9), old]
  order()
  await waitUntil(4)
  order()
  await waitUntil(13)
  await films.renew()
  expect(shown().slice(1)).toEqual(server.map(({ id }) => BigInt(id)))
})
