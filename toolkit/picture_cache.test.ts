/*
 * Checks in which order `PictureCache` starts loads, when it gives them up and what it keeps. The
 * sources are fakes: either a load stays open until the test calls `give`, or it settles by
 * itself. Calling `show` makes a view and the function it returns takes that view away, so the
 * tests play scrolling by calling both in a chosen order and then poll `asked` or `seen`.
 */
import { expect, test } from 'vitest'
import { PictureCache } from '#toolkit/picture_cache.ts'

/** Pictures that finish loading when the test says so. */
function pictures() {
  const asked: string[] = []
  // Holds the resolver of the latest load for each key; `give` does nothing for a key that was not
  // asked for.
  const given = new Map<string, () => void>()
  const source = (key: string) => ({
    key,
    load(signal: AbortSignal) {
      asked.push(key)
      return new Promise<string>((resolve, reject) => {
        given.set(key, () => resolve(`url of ${key}`))
        // Without this a load that was given up would stay pending for ever.
        signal.addEventListener('abort', () => reject(signal.reason))
      })
    },
  })
  return { asked, source, give: (key: string) => given.get(key)?.() }
}

test('pictures are made in the order in which they come into view, and given up when they leave', async () => {
  const { asked, source, give } = pictures()
  // Two loads may run at once, so "c" to "f" have to wait.
  const cache = new PictureCache(2, 10)
  const seen: string[] = []
  const show = (key: string, staysWanted = false) =>
    cache.show(source(key), (url) => seen.push(url), { staysWanted })
  const leaves = ['a', 'b', 'c', 'd', 'e', 'f'].map((key) => show(key, key === 'd'))
  await expect.poll(() => asked).toEqual(['a', 'b'])

  // "b", "c" and "d" leave. The load of "b" is given up and frees a place, "c" is never started,
  // and "d" stays wanted but comes after "e" and "f", which are in view.
  for (const leave of leaves.slice(1, 4)) leave()
  await expect.poll(() => asked).toEqual(['a', 'b', 'e'])
  give('a')
  await expect.poll(() => asked).toEqual(['a', 'b', 'e', 'f'])
  give('e')
  // No view shows "d" any more, but it was requested with `staysWanted`.
  await expect.poll(() => asked).toEqual(['a', 'b', 'e', 'f', 'd'])
  expect(seen).toEqual(['url of a', 'url of e'])

  show('a')
  show('b')
  // The url of "a" is there already, so the listener hears it within `show`, without a poll.
  expect(seen).toEqual(['url of a', 'url of e', 'url of a'])
  // "d" and "f" take both places; when "f" is done, "b" is loaded from the start, as its first
  // load was given up.
  give('f')
  await expect.poll(() => asked.at(-1)).toBe('b')
})

test('pictures that fly past in a fling are not made', async () => {
  const { asked, source } = pictures()
  const cache = new PictureCache(2, 10)
  const show = (key: string) => cache.show(source(key), () => {})
  const past = Array.from({ length: 30 }, (_, index) => show(String(index)))
  // All thirty come and go without an `await` between them; the bound of ten leaves room for a few
  // loads that had begun.
  for (const leave of past) leave()
  show('seen')
  await expect.poll(() => asked).toContain('seen')
  expect(asked.length).toBeLessThan(10)
})

test('a cache without a limit does not grow with its requests', async () => {
  const cache = new PictureCache(Number.POSITIVE_INFINITY, 10)
  const source = { key: 'a', load: async () => 'url' }
  const request = () => cache.show(source, () => {})()
  request()
  // Measured after the first request, so whatever one key adds is already counted.
  const size = JSON.stringify(cache).length
  for (let count = 0; count < 100; count++) request()
  expect(JSON.stringify(cache)).toHaveLength(size)
})

test('a view hears that its picture could not be made; the next view tries again', async () => {
  const cache = new PictureCache(1, 10)
  let fails = true
  const source = {
    key: 'a',
    async load() {
      if (fails) throw new Error('the phone is busy')
      return 'url'
    },
  }
  const seen: string[] = []
  cache.show(source, (url) => seen.push(url), { onFailure: () => seen.push('none') })
  await expect.poll(() => seen).toEqual(['none'])
  fails = false
  cache.show(source, (url) => seen.push(url))
  await expect.poll(() => seen).toEqual(['none', 'url'])
})

test('the pictures that were shown longest ago are forgotten, but none that is in view', async () => {
  const cache = new PictureCache(1, 2)
  const source = (key: string) => ({ key, load: async () => key })
  const load = async (key: string) => {
    // Waits until the url is stored, so the pictures enter the cache strictly one after the other.
    const leave = cache.show(source(key), () => {})
    await expect.poll(() => cache.urlOf(key)).toBe(key)
    return leave
  }
  // The returned function is not called, so this view stays. With room for two, "a" and "b" have
  // to go, though "seen" is older than both.
  await load('seen')
  for (const key of ['a', 'b', 'c']) (await load(key))()
  expect(['seen', 'a', 'b', 'c'].filter((key) => cache.urlOf(key))).toEqual(['seen', 'c'])
})
