import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { awaitFilms } from '#app/cache/awaited_films.ts'
import { FilmRegistration } from '#app/pages/video_editor/export/film_registration.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import { HttpManager, type NetworkRequest, NetworkResponse } from '#packages/plumo_network/index.ts'

/** The films of a server that takes each upload once. */
let films: { productId: string; token: string }[] = []
/** What happens to the next uploads that it is to add. */
let faults: ('reply lost' | 'request lost' | 'bad gateway' | 'offline' | 'refused')[] = []

const answer = (map: { result: number; data?: object; error_msg?: string }) =>
  new NetworkResponse({ ...said, code: 200, map, resultCode: map.result, data: map.data ?? null })
const fail = (resultCode: number, isReplyLost = false) =>
  new NetworkResponse({ ...said, code: -1, map: null, resultCode, isError: true, isReplyLost })
const said = { message: '', isError: false, data: null }

async function respond({ path, fields }: NetworkRequest): Promise<NetworkResponse> {
  if (path.endsWith('list')) return answer({ result: 1, data: { datas: films } })
  const token = String(fields?.body?.token)
  const fault = faults.shift()
  if (fault === 'offline') return fail(-1)
  if (fault === 'request lost') return fail(-1, true)
  if (fault === 'refused') return answer({ result: 500, error_msg: '服务繁忙' })
  if (films.some((film) => film.token === token))
    return answer({ result: 409, error_msg: '已存在' })
  const productId = String(films.length + 1)
  films = [{ productId, token }, ...films]
  if (fault === 'reply lost') return fail(-1, true)
  if (fault === 'bad gateway') return fail(502)
  return answer({ result: 1, data: { produceStatus: 1, videoId: productId } })
}
const request = vi.spyOn(HttpManager.instance, 'request').mockImplementation(respond)

function begin() {
  const registration = new FilmRegistration(3)
  registration.begin()
  return async (token: string) => {
    const added = registration.add(token)
    await vi.advanceTimersByTimeAsync(10_000)
    return added
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  AccountManager.instance.user = loggedInUser({ userId: 1 })
  films = [{ productId: '1', token: 'old' }]
})
afterEach(() => {
  vi.useRealTimers()
})

test.each([
  [['reply lost']],
  [['bad gateway']],
  [['request lost']],
  [['request lost', 'reply lost']],
] as const)('a film is added once, though its registration meets %j', async (met) => {
  faults = [...met]
  expect(await begin()('token')).toMatchObject({ data: { videoId: '2' } })
  expect(films).toHaveLength(2)
})

test('a film is found after a lost reply, though the list of films failed before its upload', async () => {
  request.mockResolvedValueOnce(fail(502))
  faults = ['reply lost']
  expect(await begin()('token')).toMatchObject({ data: { videoId: '2' } })
})

test('a film that turns out to be there is not added again when it is uploaded anew', async () => {
  const add = begin()
  const list = films
  faults = ['reply lost']
  request.mockImplementation(async (asked) => {
    if (!asked.path.endsWith('list')) return respond(asked)
    return answer({ result: 1, data: { datas: list } })
  })
  expect(await add('first')).toMatchObject({ failure: { message: '已存在' } })
  request.mockImplementation(respond)
  expect(await add('second')).toMatchObject({ data: { videoId: '2' } })
  expect(films).toHaveLength(2)
})

test.each([
  ['refused', '服务繁忙'],
  ['offline', '网络连接失败，请检查网络'],
] as const)('a film of somebody else is not taken for one that is %s', async (fault, message) => {
  const add = begin()
  faults = [fault]
  films = [{ productId: '2', token: "a colleague's" }, ...films]
  expect(await add('token')).toMatchObject({ failure: { message } })
})

test('an earlier film that the server lists late is not taken for the lost one', async () => {
  awaitFilms('1', 3, ['2'])
  const add = begin()
  await vi.advanceTimersByTimeAsync(0)
  films = [{ productId: '2', token: 'earlier' }, ...films]
  faults = ['request lost', 'request lost']
  expect(await add('token')).toMatchObject({ data: { videoId: '3' } })
})

test('a film of the user who has logged in meanwhile is not taken for the lost one', async () => {
  const add = begin()
  faults = ['request lost', 'request lost']
  request.mockImplementation(async (asked) => {
    if (!asked.path.endsWith('list')) return respond(asked)
    AccountManager.instance.user = loggedInUser({ userId: 2 })
    return answer({ result: 1, data: { datas: [{ productId: '7' }] } })
  })
  expect(await add('token')).toHaveProperty('failure')
  expect(films).toHaveLength(1)
})
