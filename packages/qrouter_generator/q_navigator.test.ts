/*
 * Checks how QNavigator turns an address into a route name with arguments, when it asks the
 * interceptor, and how it refuses. Each test gets a new navigator with five known routes and the
 * about page already open, so a list of two routes means that a page was added and a list of one
 * that nothing was. The mocks are shared by the tests and therefore reset before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { type PageArguments, QException, QNavigator } from '#packages/qrouter_generator/index.ts'

const names = ['about', 'caseDetail', 'college/courseDetail', 'login', 'webView']
const page = { transition: 'none', view: () => null } as const
const pages = new Map(names.map((name) => [`plumo://dock/${name}`, page]))
const interceptor = vi.fn()
const print = vi.spyOn(console, 'log')
const model = { title: 'a live object' }
const site = 'https://www.plumo.example'

let navigator: QNavigator
beforeEach(() => {
  // Takes away the recorded calls and also the refusal that one test gives the interceptor; left
  // in place, it would keep pages closed in later tests.
  vi.resetAllMocks()
  navigator = new QNavigator()
  navigator.init({ pages, interceptors: [interceptor] })
  // `pushPage` goes past both the interceptors and the printing in `find`, so this page adds no
  // call to either mock.
  void navigator.pushPage('plumo://dock/about')
})

interface Opening {
  url: string
  args?: PageArguments
  opens: string
  given: PageArguments
}

// In the second case the last `y` of the query wins, and the caller's `x: 2` replaces the query's
// `'1'`. In the login case the first decoding turns `%26` into a real `&`, which splits `c` off
// from `once`; `%2526` only becomes `%26` and survives until the query is parsed.
test.each<Opening>([
  { url: 'plumo://dock/about', opens: 'about', given: {} },
  {
    url: 'plumo://dock/caseDetail?x=1&y=a+b&y=2',
    args: { x: 2, model },
    opens: 'caseDetail',
    given: { x: 2, y: '2', model },
  },
  {
    url: 'plumo://dock/college%2FcourseDetail?lessonId=12',
    opens: 'college/courseDetail',
    given: { lessonId: '12' },
  },
  // Queries are decoded twice.
  {
    url: 'plumo://dock/login?once=%3Fb%3D1%26c%3D2&twice=%253Fb%253D1%2526c%253D2',
    opens: 'login',
    given: { once: '?b=1', c: '2', twice: '?b=1&c=2' },
  },
  { url: '/login', args: { model }, opens: 'login', given: { model } },
  { url: `${site}?alias=/about&x=1`, opens: 'about', given: { alias: '/about', x: '1' } },
  {
    url: `${site}?alias=plumo://dock/about`,
    opens: 'about',
    given: { alias: 'plumo://dock/about' },
  },
])('asks, then opens a page of the app: $url', async ({ url, args = {}, opens, given }) => {
  const result = navigator.pushWithObjects(url, args)
  // `open` awaits the interceptor before it pushes, so the second route is not there yet when the
  // call returns.
  await expect.poll(() => navigator.routes.value).toHaveLength(2)
  const name = `plumo://dock/${opens}`
  expect(navigator.top).toMatchObject({ name, arguments: given })
  expect(interceptor.mock.calls).toEqual([[name]])
  navigator.pop('result')
  expect(await result).toBe('result')
})

// The page for the web gets the whole decoded address as `url`, which replaces a `url` from the
// query, as the second case shows. An alias without a page falls through to here as well.
test.each([
  { url: `${site}/a?b=%E4%BD%A0`, given: { b: '你', url: `${site}/a?b=你` } },
  {
    url: `${site}?alias=/nothing&url=other`,
    given: { alias: '/nothing', url: `${site}?alias=/nothing&url=other` },
  },
])('opens any other web address at once, in the page for the web: $url', ({ url, given }) => {
  void navigator.pushNamed(url)
  // No waiting is needed: without interceptors to await, the page is pushed before `pushNamed`
  // returns.
  expect(navigator.top).toMatchObject({ name: 'plumo://dock/webView', arguments: given })
  expect(interceptor).not.toHaveBeenCalled()
})

test.each([
  'login',
  'plumo://dock/nothing',
  'plumo://elsewhere/login',
  'plumo://dock/login.',
  'javascript:alert(1)',
  `${site}/你`,
])('finds no page for %s', async (url) => {
  const failure = await navigator.pushNamed(url).catch((error) => error)
  expect(failure).toBeInstanceOf(QException)
  expect(String(failure)).toBe(
    'QException: \n code-404; \n desc-路由不存在; \n message-page not found',
  )
  expect(navigator.routes.value).toHaveLength(1)
})

// Both errors are thrown before a promise exists, hence `toThrow` around a function and not
// `rejects`.
test('fails at once for a broken URL, and before it has been started', () => {
  expect(() => navigator.pushNamed('plumo://dock/login?x=%E4%1')).toThrow(URIError)
  expect(() => new QNavigator().pushNamed('/login')).toThrow('you need init qRoute first')
})

test('opens nothing that an interceptor refuses', async () => {
  interceptor.mockRejectedValue(new QException(1, '不', 'no'))
  await expect(navigator.pushNamed('/login')).rejects.toMatchObject({ code: 1 })
  expect(navigator.routes.value).toHaveLength(1)
})

test('prints one line for each page, without the values that the app hands over', () => {
  const args = { users: [{ passToken: 'secret' }], id: 'secret' }
  void navigator.pushWithObjects('/login', args)
  // Only the names at the top level and their `typeof` are printed, so the list of users shows as
  // `object`.
  expect(print.mock.calls).toEqual([
    ['QRoute: /login → plumo://dock/login {users: object, id: string}'],
  ])
})
