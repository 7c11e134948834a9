/*
 * Drives a `Navigator` without any view and checks the names left in its stack, the promises that
 * its pushes return and the calls that its observers get. Every test builds its own navigator, and
 * the small helpers open pages by name and read the stack back from bottom to top. Where a test
 * has no use for a result, the promise goes to `unawaited`.
 */
import { expect, test } from 'vitest'
import { Navigator, type Route } from '#toolkit/navigator/navigator.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const page = (name: string) => ({ name, view: null })
const open = (navigator: Navigator, ...names: string[]) => {
  for (const name of names) unawaited(navigator.push(page(name)), name)
}
const names = ({ routes }: Navigator) => routes.value.map(({ name }) => name)
const named = (name: string) => (route: Route) => route.name === name

test('gives each push the result of its own route, however the route goes', async () => {
  const navigator = new Navigator()
  open(navigator, '/')
  const results = ['a', 'b', 'c', 'd'].map((name) => navigator.push<string>(page(name)))
  // The stack is /, a, b, c, d here, so skipping two entries gives b and c.
  const [, , b, c] = navigator.routes.value as [Route, Route, Route, Route]
  navigator.pop('from d')
  navigator.close(b, 'from b')
  // The route has left the stack, so `close` finds nothing below it and returns; 'from b' stands.
  navigator.close(b, 'again')
  navigator.close(c)
  // Only / and a are left by now, so e takes the place of a, whose promise resolves without a
  // result.
  results.push(navigator.replace(page('e')))
  navigator.popUntil(named('/'))
  expect(await Promise.all(results)).toEqual([undefined, 'from b', undefined, 'from d', undefined])
  navigator.pop()
  expect(names(navigator)).toEqual(['/'])
})

test('closing a page with its path leaves the pages that were opened over it', () => {
  const navigator = new Navigator()
  open(navigator, '/', 'pick', 'order')
  const order = navigator.top as Route
  open(navigator, 'link')
  expect(navigator.closeWithPath(order)).toBe(true)
  expect(names(navigator)).toEqual(['/', 'link'])
  open(navigator, 'editor')
  // A route that is no longer in the stack has index -1, which makes the path empty.
  expect(navigator.closeWithPath(order)).toBe(false)
  expect(names(navigator)).toEqual(['/', 'link', 'editor'])
})

test('popping stops at a route that closes itself', () => {
  const navigator = new Navigator()
  open(navigator, '/', 'a')
  unawaited(navigator.push({ ...page('notice'), closesItself: true }), 'notice')
  const notice = navigator.top as Route
  navigator.pop()
  open(navigator, 'b', 'c')
  // Closes c and b, then stops at the notice before it ever reaches a.
  navigator.popUntil(named('/'))
  expect(names(navigator)).toEqual(['/', 'a', 'notice'])
  open(navigator, 'b')
  // The path is a, notice, b and is closed from its upper end: b goes, the notice breaks the loop,
  // a stays.
  navigator.closeWithPath(navigator.top as Route)
  expect(names(navigator)).toEqual(['/', 'a', 'notice'])
  navigator.close(notice)
  expect(names(navigator)).toEqual(['/', 'a'])
})

test('tells its observers of every change, with the route below', () => {
  const told: string[] = []
  const tell = (what: string) => (route: Route, other?: Route) =>
    told.push(`${what} ${route.name} ${other?.name}`)
  const observer = {
    didPush: tell('push'),
    didPop: tell('pop'),
    didRemove: tell('remove'),
    didReplace: tell('replace'),
  }
  const navigator = new Navigator([observer])
  open(navigator, '/', 'a', 'b', 'c')
  navigator.close(navigator.routes.value[1] as Route)
  unawaited(navigator.replace(page('d')), 'd')
  // a was removed earlier, so b is reported with / below it.
  navigator.popUntil(named('/'))
  expect(told).toEqual([
    'push / undefined',
    'push a /',
    'push b a',
    'push c b',
    'remove a /',
    'replace d c',
    'pop d b',
    'pop b /',
  ])
})

test('asks the guards of the top route before the back key closes it', async () => {
  const navigator = new Navigator()
  open(navigator, '/', 'a', 'b')
  const questions: ((mayClose: boolean) => void)[] = []
  const { guards } = navigator.top as Route
  // Keeps the resolvers, so that the test decides when the guard answers.
  guards.set(1, () => new Promise((resolve) => questions.push(resolve)))

  const refused = navigator.maybePop()
  await navigator.maybePop()
  expect(questions).toHaveLength(1)
  questions[0]?.(false)
  // True means that the back key was dealt with, not that the page closed.
  expect(await refused).toBe(true)
  expect(names(navigator)).toEqual(['/', 'a', 'b'])

  // The guard may show a dialog that handles the back key itself; the page closes once.
  const agreed = navigator.maybePop()
  open(navigator, 'dialog')
  await navigator.maybePop()
  expect(names(navigator)).toEqual(['/', 'a', 'b'])
  // b goes while its guard is still being asked; the late yes must not close a in its stead.
  navigator.pop()
  questions[1]?.(true)
  await agreed
  expect(names(navigator)).toEqual(['/', 'a'])

  await navigator.maybePop()
  expect(await navigator.maybePop()).toBe(false)
  expect(names(navigator)).toEqual(['/'])
})
