/*
 * Tests the lists of the user's films against a sample server, with toasts replaced by a recorder.
 * Each test starts with a fresh login as user 1, while `setSwitch` makes chosen requests slow,
 * refused or dropped. The one server serves all the tests, so a list is mostly compared with what
 * a newly created bloc loads, not with fixed ids.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { awaitFilms } from '#app/cache/awaited_films.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { MineMicroVideoBloc } from '#app/pages/mine/bloc/mine_micro_video_bloc.ts'
import { MineVideoBloc } from '#app/pages/mine/bloc/mine_video_bloc.ts'
import { LoginBloc } from '#app/pages/mine/login/login_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { orderFilms } from '#app/service/network/testing/order_films.ts'
import { initNetWork } from '#app/start_network.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

vi.mock(import('#app/components/standard/standard_toast_widget.tsx'), async (original) => ({
  ...(await original()),
  showQToast: vi.fn(),
}))

const { deviceSettings, setSwitch } = await startServer()
startDevice(deviceSettings)
const authentication = AuthenticationBloc.instance
const path = (name: string) => `/rest/vistaStudio/my/product/${name}`

beforeAll(async () => {
  await SpUtil.open()
  initNetWork()
})

/**
 * Waits for the logout first. Otherwise the last check could pass at once with the session of the
 * former user.
 */
async function logIn(digit: number): Promise<void> {
  authentication.loggedOut()
  await expect.poll(() => authentication.session.value.state).toBe('unauthenticated')
  const credentials = { account: `1380000000${digit}`, password: `plumo-${digit}` }
  await new LoginBloc().loginButtonPressed({ ...credentials, isAuthCode: false })
  await expect.poll(() => authentication.session.value.state).toBe('authenticated')
}

beforeEach(() => logIn(1))

const ids = ({ content }: MineVideoBloc) => content.value.items.map(({ photoId }) => photoId)

test('a late answer does not show the films of another user', async () => {
  const films = new MineVideoBloc(3)
  // Holds back only the first list request, which is still that of user 1.
  await setSwitch({ path: path('list'), times: 1, delay: 300 })
  const late = films.getNewData()
  await logIn(5)
  const others = films.getNewData()
  await Promise.all([late, others])
  const own = new MineVideoBloc(3)
  await own.getNewData()
  expect(ids(films)).toEqual(ids(own))
  // The late answer to the former user must not end the new session either.
  expect(AccountManager.instance.isLogin).toBe(true)
})

test('the stored films are shown at once, but only to their own user', async () => {
  // Fills the store that the next bloc shows its first films from.
  await new MineVideoBloc(3).getNewData()
  const loadSlowly = async () => {
    const films = new MineVideoBloc(3)
    await setSwitch({ path: path('list'), times: 1, delay: 300 })
    const loading = films.getNewData()
    // A promise settles once, so this keeps the first content that has films and ignores later
    // changes.
    const early = new Promise<unknown[]>((resolve) => {
      films.content.listen(({ items, isLoading }) => {
        if (items.length) resolve([isLoading, ...ids(films)])
      })
    })
    await loading
    return { early: await early, all: ids(films) }
  }
  const { early, all } = await loadSlowly()
  // `true` is the loading flag: the films were there before the server had answered.
  expect(early).toEqual([true, ...all])
  await logIn(5)
  const others = await loadSlowly()
  // The flag is left out here. What counts is that the first films shown are already those of user
  // 5.
  expect(others.early.slice(1)).toEqual(others.all)
})

test('a deleted film disappears at once, and only a refresh brings back a refused one', async () => {
  const films = new MineVideoBloc(3)
  await films.getNewData()
  const firstPage = ids(films)
  expect(firstPage).toHaveLength(15)
  const [first, second] = films.content.value.items

  await setSwitch({ path: path('delete'), times: 1, refuse: true })
  if (second) films.deleteVideo(second)
  // Checked without waiting, since the film has to go before the server answers.
  expect(ids(films)).not.toContain(second?.photoId)
  await expect.poll(() => showQToast).toHaveBeenCalledWith('服务繁忙，请稍后再试')
  await films.getMoreData()
  expect(ids(films)).not.toContain(second?.photoId)
  await films.getNewData()
  expect(ids(films)).toEqual(firstPage)

  // Without `times` the switch stays on, so repeated attempts are dropped too, until it is set
  // again below.
  await setSwitch({ path: path('delete'), drop: true })
  if (second) films.deleteVideo(second)
  // The film has already left the list, so this waits for its return, for which the test asks no
  // refresh.
  await expect.poll(() => ids(films), { timeout: 60_000 }).toEqual(firstPage)
  await setSwitch({ path: path('delete') })

  if (first) films.deleteVideo(first)
  // Each attempt needs a new bloc, which asks the server whether the deletion has arrived.
  await vi.waitFor(async () => {
    const fresh = new MineVideoBloc(3)
    await fresh.getNewData()
    expect(ids(fresh)).not.toContain(first?.photoId)
  }, 60_000)
  // A deletion moves later films up: the 16th becomes the 15th, and a second page that began at
  // place 16 would miss it. The comparison shows that none is skipped or repeated.
  while (!films.content.value.noMore) await films.getMoreData()
  const all = new MineVideoBloc(3)
  await all.getNewData()
  while (!all.content.value.noMore) await all.getMoreData()
  expect(ids(films)).toEqual(ids(all))
})

test('a page that was requested before a deletion does not bring the film back', async () => {
  const films = new MineVideoBloc(3)
  await films.getNewData()
  const firstPage = films.content.value.items
  await setSwitch({ path: path('list'), times: 1, delay: 300 })
  // The page is held for 300 ms and each deletion for 200 ms, so they overlap.
  await setSwitch({ path: path('delete'), times: 3, delay: 200 })
  const late = films.getMoreData()
  for (const film of firstPage.slice(0, 3)) films.deleteVideo(film)
  await late
  while (!films.content.value.noMore) await films.getMoreData()
  const all = new MineVideoBloc(3)
  await all.getNewData()
  while (!all.content.value.noMore) await all.getMoreData()
  // Makes sure that the server has really deleted the film, or the next comparison would prove
  // little.
  expect(ids(all)).not.toContain(firstPage[0]?.photoId)
  expect(ids(films)).toEqual(ids(all))
})

test('a deleted film does not come back at the next start, even if the server fails', async () => {
  const films = new MineVideoBloc(3)
  await films.getNewData()
  const [first, ...others] = films.content.value.items
  if (first) films.deleteVideo(first)
  await vi.waitFor(async () => {
    const next = new MineVideoBloc(3)
    // Set in each attempt, because an attempt uses up the one refusal.
    await setSwitch({ path: path('list'), times: 1, refuse: true })
    await next.getNewData()
    expect(next.content.value.failure).not.toBeNull()
    // The 14 films left of the first 15 can only come from the store here. It may hold more, hence
    // the slice.
    expect(ids(next).slice(0, 14)).toEqual(others.map(({ photoId }) => photoId))
  }, 60_000)
})

test('deleting a film that is already gone is no failure', async () => {
  const films = new MineVideoBloc(3)
  await films.getNewData()
  const [first] = films.content.value.items
  // Deletes the film behind the back of the bloc, whose list still shows it.
  await HttpService.mircoDeleteVideo(String(first?.photoId))
  // Earlier tests have caused toasts, which would spoil the last check.
  vi.mocked(showQToast).mockClear()
  if (first) films.deleteVideo(first)
  await films.getMoreData()
  expect(ids(films)).not.toContain(first?.photoId)
  expect(showQToast).not.toHaveBeenCalled()
})

test('a list that the user comes back to loses what another phone has deleted, and nothing else', async () => {
  const films = new MineVideoBloc(3)
  await films.getNewData()
  // A direct call stands for the other phone, as the bloc learns nothing of it.
  await HttpService.mircoDeleteVideo(String(ids(films)[3]))
  await films.renew()
  // The gap is filled from the films that follow, so the page is full again.
  expect(ids(films)).toHaveLength(15)
  while (!films.content.value.noMore) await films.getMoreData()
  // Now the list is longer than a page. Renewing it must drop this one film and keep the later
  // pages.
  await HttpService.mircoDeleteVideo(String(ids(films)[5]))
  await films.renew()
  const all = new MineVideoBloc(3)
  await all.getNewData()
  while (!all.content.value.noMore) await all.getMoreData()
  expect(ids(films)).toEqual(ids(all))
})

test('a user with few films has them all after two requests', async () => {
  await logIn(5)
  const films = new MineVideoBloc(3)
  await films.getNewData()
  const all = ids(films)
  // The first page has all the films, but only the second request shows that none follow.
  expect(films.content.value.noMore).toBe(false)
  await films.getMoreData()
  expect(films.content.value.noMore).toBe(true)
  expect(ids(films)).toEqual(all)
})

test('films that are being rendered are counted, and join the list when they are done', async () => {
  const films = new MineMicroVideoBloc()
  await films.getNewData()
  const before = ids(films)
  await orderFilms(2)
  awaitFilms(AccountManager.instance.userId, 2, [null])
  await expect.poll(() => films.pollingSize.value).toBeGreaterThan(0)
  await expect.poll(() => ids(films)).toHaveLength(before.length + 2)
  expect(films.pollingSize.value).toBe(0)
  // The two new films stand before the old ones, which keep their order.
  expect(ids(films).slice(2)).toEqual(before)
})
