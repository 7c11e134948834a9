/*
 * Runs FilmRegistration against a small server played by `respond`, which keeps its films in
 * `films` and takes one entry of `faults` for each upload it is asked to add. A test notes the
 * existing films with `begin`, sets the faults and then adds a token while fake timers skip the
 * pauses. What counts is that the right film is reported, or none, and that nothing is added
 * twice.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { awaitFilms } from '#app/cache/awaited_films.ts'
import { FilmRegistration } from '#app/pages/video_editor/export/film_registration.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import { HttpManager, type NetworkRequest, NetworkResponse } from '#packages/plumo_network/index.ts'

/** The films of a server that takes each upload once. */
let films: { productId: string; token: string; listedAt: number }[] = []
/**
 * Not reset between tests: the registration module remembers the ids of its own films across all
 * of them, and a reused id would be passed over as already known.
 */
let lastId = 0
/** Milliseconds until it lists a film of this phone. */
let lag = 0

/** Puts a film with this upload on top of the list. */
function addFilm(token: string, lag = 0) {
  const productId = String(++lastId)
  films = [{ productId, token, listedAt: Date.now() + lag }, ...films]
  return productId
}
/** What happens to the next uploads that it is to add. */
let faults: ('reply lost' | 'request lost' | 'late error' | 'gateway' | 'offline' | 'refused')[] =
  []

const answer = (map: { result: number; data?: object; error_msg?: string }) =>
  new NetworkResponse({ ...said, code: 200, map, resultCode: map.result, data: map.data ?? null })
const fail = (resultCode: number, isReplyLost = false) =>
  new NetworkResponse({ ...said, code: -1, map: null, resultCode, isError: true, isReplyLost })
const said = { message: '', isError: false, data: null }

async function respond({ path, fields }: NetworkRequest): Promise<NetworkResponse> {
  if (path.endsWith('list')) {
    const datas = films.filter(({ listedAt }) => listedAt <= Date.now())
    return answer({ result: 1, data: { datas } })
  }
  const token = String(fields?.body?.token)
  const fault = faults.shift()
  if (fault === 'offline') return fail(-1)
  // To the app this looks the same as a lost reply, though here no film was added. The gateway
  // error and the late error differ in the same hidden way.
  if (fault === 'request lost') return fail(-1, true)
  if (fault === 'gateway') return fail(502)
  if (fault === 'refused') return answer({ result: 500, error_msg: '服务繁忙' })
  // A repeated token is refused, so asking again after a lost reply cannot add a second film. The
  // refusal is also what makes the registration search the list.
  if (films.some((film) => film.token === token))
    return answer({ result: 409, error_msg: '已存在' })
  const videoId = addFilm(token, lag)
  if (fault === 'reply lost') return fail(-1, true)
  if (fault === 'late error') return fail(504)
  return answer({ result: 1, data: { produceStatus: 1, videoId } })
}
const request = vi.spyOn(HttpManager.instance, 'request')

function begin() {
  const registration = new FilmRegistration(3)
  registration.begin()
  return async (token: string) => {
    const added = registration.add(token)
    // Time moves before the result is awaited, since the pauses would otherwise never end. The
    // longest run is 20 requests with 19 pauses of 2 seconds, 38 in all, which fits into 40.
    await vi.advanceTimersByTimeAsync(40_000)
    return added
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  AccountManager.instance.user = loggedInUser({ userId: 1 })
  films = []
  addFilm('old')
  faults = []
  lag = 1000
  request.mockImplementation(respond)
})
afterEach(() => {
  vi.useRealTimers()
})

test.each([
  [['reply lost']],
  [['late error']],
  [['request lost']],
  [['request lost', 'reply lost']],
  [['gateway', 'gateway', 'late error']],
] as const)('a film is added once, though its registration meets %j', async (met) => {
  const add = begin()
  faults = [...met]
  // After three requests without an answer the user decides.
  const added = await add('token')
  // After two gateway errors and a late one, the first call gives up with a failure. The second
  // call uses the same registration, is refused for the known token and finds the film in the
  // list.
  expect(added.failure ? await add('token') : added).toMatchObject({
    data: { videoId: String(lastId) },
  })
  expect(films).toHaveLength(2)
})

test('the list of films is needed after a lost reply alone', async () => {
  // The list never arrives, so an `add` that waited for it without need would hang.
  request.mockImplementation(async (asked) =>
    asked.path.endsWith('list') ? new Promise(() => {}) : respond(asked),
  )
  expect(await begin()('token')).toMatchObject({ data: { videoId: String(lastId) } })
})

test('a film is found after a lost reply, though the list of films failed before its upload', async () => {
  request.mockResolvedValueOnce(fail(502))
  faults = ['reply lost']
  expect(await begin()('token')).toMatchObject({ data: { videoId: String(lastId) } })
})

test('an old copy of the list is replaced before the film is added, and holds afterwards', async () => {
  const datas = [...films]
  const copy = new NetworkResponse({
    ...answer({ result: 1, data: { datas } }),
    standsInFor: fail(-1),
  })
  // The copy lacks this film. Compared with the copy, it would pass for the lost one at the second
  // request, when 2 seconds have gone by and the real one is still hidden for 5.
  addFilm("another phone's")
  lag = 5000
  faults = ['reply lost']
  request.mockResolvedValueOnce(copy)
  expect(await begin()('first')).toMatchObject({ data: { videoId: String(lastId) } })

  request.mockImplementation(async (asked) => (asked.path.endsWith('list') ? copy : respond(asked)))
  const add = begin()
  faults = ['gateway', 'gateway', 'late error']
  expect(await add('second')).toHaveProperty('failure')
  request.mockImplementation(respond)
  // The film is listed by now. Fetching the earlier list anew would count it among the old ones,
  // so a registration in doubt keeps the list it has, even an outdated copy.
  expect(await add('second')).toMatchObject({ data: { videoId: String(lastId) } })
})

test('a film is found after a lost reply, though the server lists it late', async () => {
  // At 2 seconds a request the film appears around the sixteenth, beyond the limit of 3 for
  // unanswered requests but within the 20 for refused ones.
  lag = 30_000
  faults = ['reply lost']
  expect(await begin()('token')).toMatchObject({ data: { videoId: String(lastId) } })
})

test.each([
  [['refused'], '服务繁忙', true],
  [['offline'], '网络连接失败，请检查网络', false],
  [['gateway', 'gateway', 'gateway'], '服务异常，请稍后重试', false],
] as const)(
  'a film of somebody else is not taken for one that meets %j',
  async (met, message, isRefused) => {
    const add = begin()
    faults = [...met]
    // None of the cases gets as far as searching the list: a plain refusal and a missing network
    // leave no doubt, and gateway errors are no refusal.
    addFilm("a colleague's")
    expect(await add('token')).toMatchObject({ failure: { message }, isRefused })
  },
)

test('films that this phone has added are not taken for the lost one, however late they come', async () => {
  awaitFilms('1', 3, [String(lastId + 1)])
  const addThird = begin()
  const add = begin()
  // Lets both lists arrive first, so that neither contains the films added below and only their
  // known ids can rule them out.
  await vi.advanceTimersByTimeAsync(0)
  addFilm('earlier')
  await addThird('third')
  // The gateway error raises the doubt, and the refusals last beyond the limit of 20 requests, so
  // no request gets through to add the film.
  faults = ['gateway', ...Array(20).fill('refused')]
  expect(await add('token')).toMatchObject({ failure: { message: '服务繁忙' }, isRefused: true })
})

test('a film of the user who has logged in meanwhile is not taken for the lost one', async () => {
  const add = begin()
  faults = ['request lost', 'refused']
  request.mockImplementation(async (asked) => {
    if (!asked.path.endsWith('list')) return respond(asked)
    // The login changes while the list is on its way, so film 7000 belongs to user 2. The owner is
    // compared after the reply, which turns the list into a failure.
    AccountManager.instance.user = loggedInUser({ userId: 2 })
    return answer({ result: 1, data: { datas: [{ productId: '7000' }] } })
  })
  expect(await add('token')).toHaveProperty('failure')
  expect(films).toHaveLength(1)
})
