/*
 * Runs the text, file and album caches against the device's database and files. The tests move a
 * faked clock or change a file between putCache and getCache, then check the returned value and
 * often the rows that remain, because getCache deletes a record that no longer holds.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { configCacheManager } from '#app/cache/config_cache_manager.ts'
import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import { mediaCacheManager } from '#app/cache/media_cache_manager.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { Database } from '#platform/database.ts'
import { files } from '#platform/files.ts'

const device = startDevice()
/**
 * The 0.9 seconds show that an expiry is cut to whole seconds: 1,700,000,000.9 plus a week is
 * stored as 1,700,604,800.
 */
const now = 1_700_000_000_900
const day = 24 * 60 * 60

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now })
})
afterEach(() => {
  vi.useRealTimers()
})

/**
 * Reads the table directly, since getCache sees one type only and would itself delete an expired
 * record.
 */
async function stored(key: string) {
  const database = await Database.open('/databases/_cache.db')
  return database.query('SELECT type, expiry_time, value FROM cache WHERE key = ?', [key])
}

test('a text is found until its last second begins, or for good', async () => {
  await configCacheManager.putCache('week', 7 * day, 'it\'s "quoted",\n行业')
  await configCacheManager.putCache('ever', 0, 'kept')
  expect(await stored('week')).toMatchObject([{ expiry_time: 1_700_000_000 + 7 * day }])

  vi.setSystemTime((1_700_000_000 + 7 * day) * 1000 - 1)
  expect(await configCacheManager.getCache('week')).toBe('it\'s "quoted",\n行业')
  // The time left is now exactly 0, which already counts as expired; a millisecond earlier it was
  // 0.001 seconds.
  vi.setSystemTime((1_700_000_000 + 7 * day) * 1000)
  expect(await configCacheManager.getCache('week')).toBeNull()
  expect(await stored('week')).toEqual([])
  await configCacheManager.putCache('month', 30 * day, 'old')
  expect(await configCacheManager.getCache('month')).toBe('old')
  // The clock goes back about eight days, so 38 days less 0.9 seconds remain. More than 30 days
  // left counts as expired.
  vi.setSystemTime(now - day * 1000)
  expect(await configCacheManager.getCache('month')).toBeNull()
  vi.setSystemTime(now + 3650 * day * 1000)
  expect(await configCacheManager.getCache('ever')).toBe('kept')
})

test('a key holds the newest value of each kind, and no empty text', async () => {
  await files.writeText('/documents/res/a.mp4', 'film')
  await fileCacheManager.putCache('key', 0, '/documents/res/a.mp4')
  await configCacheManager.putCache('key', day, 'older')
  await configCacheManager.putCache('key', 0, 'newer')
  expect(await stored('key')).toHaveLength(2)
  expect(await configCacheManager.getCache('key')).toBe('newer')
  expect(await fileCacheManager.getCache('key')).toBe('/documents/res/a.mp4')

  // The empty text replaces the record of this type, but reading it gives null, which removes that
  // row and leaves the file's.
  await configCacheManager.putCache('key', 0, '')
  expect(await configCacheManager.getCache('key')).toBeNull()
  expect(await stored('key')).toMatchObject([{ type: 'file' }])
})

test.each([
  { what: 'a cached file', cache: fileCacheManager, isLeft: false },
  { what: 'a video in the album', cache: mediaCacheManager, isLeft: true },
])('$what is valid while its length is unchanged', async ({ cache, isLeft }) => {
  const path = '/external/res/film.mp4'
  await expect(cache.putCache('film', 0, '/external/res/none.mp4')).rejects.toThrow('no file')
  await files.writeText(path, 'film')
  const { modifiedAt } = (await files.info(path)) ?? {}
  await cache.putCache('film', 0, path)
  const value = `{"path":"${path}","lastModified":${modifiedAt},"length":4,"md5":null}`
  expect(await stored('film')).toMatchObject([{ value }])

  // Four bytes again, so the record holds although the content differs; "films" has five and ends
  // it.
  await files.writeText(path, 'FILM')
  expect(await cache.getCache('film')).toBe(path)
  await files.writeText(path, 'films')
  expect(await cache.getCache('film')).toBeNull()
  expect(await stored('film')).toEqual([])
  expect(await files.exists(path)).toBe(isLeft)
})

test('a film in the album that the user has shortened stays, however it was recorded', async () => {
  const path = '/external/album/VID_1.mp4'
  await files.writeText(path, 'film')
  await fileCacheManager.putCache('42', 0, path)
  await files.writeText(path, 'fil')
  // Three bytes stand where four were recorded, so the record goes. Before deleting the file, too,
  // the cache asks the album and spares what is there.
  expect(await fileCacheManager.getCache('42')).toBeNull()
  expect(await files.exists(path)).toBe(true)
})

test('an iPhone is asked whether its album still has a video', async () => {
  await device.restart({ platform: 'ios' })
  const id = 'VID_2.mp4'
  const path = `/external/album/${id}`
  await files.writeText(path, 'film')
  await mediaCacheManager.putCache('film', 0, id)
  // An id has no leading slash, so no length is recorded and the album's answer alone decides.
  expect(await stored('film')).toMatchObject([{ value: `{"pathOrId":"${id}"}` }])
  expect(await mediaCacheManager.getCache('film')).toBe(id)
  await files.remove(path)
  expect(await mediaCacheManager.getCache('film')).toBeNull()
  expect(await stored('film')).toEqual([])
})
