/*
 * Follows films from being recorded, in the album cache or the download cache, to being found and
 * played. Lookups try the album's record first, then that of the downloads; playablePath finally
 * asks the album itself by id.
 */
import { expect, test } from 'vitest'
import { clearDownloads } from '#app/cache/downloads.ts'
import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import { mediaCacheManager } from '#app/cache/media_cache_manager.ts'
import {
  appearsInAlbum,
  findFilm,
  findInAlbum,
  keepFilm,
  playablePath,
} from '#app/cache/own_films.ts'
import { loadFileToAlbum } from '#app/cache/video_project_callback.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { checkAlbumId } from '#packages/plumo_album_search/index.ts'
import { files } from '#platform/files.ts'

const device = startDevice({ platform: 'ios' })
/**
 * Zero bytes pass as media, because a file counts as text only if its first bytes are all 9 or
 * more.
 */
const film = new Uint8Array(4)

test('a film is found by its address or its id, or else in the album', async () => {
  const made = '/external/album/VID_1.mp4'
  await files.write(made, film)
  await mediaCacheManager.putCache('7', 0, made)
  expect(await findInAlbum({ mvUrl: 'https://films.example/7.mp4', photoId: 7n })).toBe(made)
  expect(await findFilm({ mvUrl: null, photoId: 8n })).toBeNull()

  // Nothing is recorded for 8, so the path comes from the album itself, and the text check is not
  // reached.
  await files.writeText('/external/album/8.mp4', 'film')
  expect(await playablePath({ mvUrl: null, photoId: 8n })).toBe('/external/album/8.mp4')
  await expect(playablePath({ mvUrl: null, photoId: 9n })).rejects.toThrow('does not have')
})

test.each([
  ['in the album', mediaCacheManager, '/external/album/VID_3.mp4', 3n],
  ['among the downloads', fileCacheManager, '/external/VID_4.mp4', 4n],
])('a film %s is played by its recorded path', async (_, cache, path, photoId) => {
  await files.write(path, film)
  await cache.putCache(String(photoId), 0, path)
  expect(await playablePath({ mvUrl: null, photoId })).toBe(path)

  // An earlier version may have kept the login page of a Wi-Fi.
  await files.writeText(path, '<p>')
  // The page has 3 bytes instead of 4. Without a fresh record the length alone would rule it out,
  // and the text check would go untested.
  await cache.putCache(String(photoId), 0, path)
  expect(await findFilm({ mvUrl: null, photoId })).toBeNull()
})

test('a film that was just made counts as saved before the album finds it', async () => {
  await files.write('/documents/VID_5.mp4', film)
  await loadFileToAlbum('/documents/VID_5.mp4')
  const made = '/external/album/VID_5.mp4'
  // Not awaited yet: the film is recorded before the album is first asked, and the poll waits for
  // that record.
  const finding = appearsInAlbum(made, '5')
  await expect.poll(() => findInAlbum({ mvUrl: null, photoId: 5n })).toBe(made)
  expect(await checkAlbumId(made)).toBe(false)
  expect(await finding).toBe(true)
})

test('a film that the album has not taken stays until the user clears the caches', async () => {
  const made = '/temporary/exports/VID_2.mp4'
  await files.writeText(made, 'film')
  // The film lies in the temporary folder, so keepFilm moves it to the downloads, where
  // clearDownloads later deletes it.
  const path = await keepFilm(made, '42')
  await device.restart()
  expect(await files.readText(path)).toBe('film')
  await clearDownloads()
  expect(await files.exists(path)).toBe(false)
})
