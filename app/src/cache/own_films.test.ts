import { expect, test } from 'vitest'
import { clearDownloads } from '#app/cache/downloads.ts'
import { mediaCacheManager } from '#app/cache/media_cache_manager.ts'
import { findFilm, findInAlbum, keepFilm, loadFromAlbum } from '#app/cache/own_films.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'

const device = startDevice({ platform: 'ios' })

test('a film is found by its address or its id, or else in the album', async () => {
  const made = '/external/album/VID_1.mp4'
  await files.writeText(made, 'film')
  await mediaCacheManager.putCache('7', 0, made)
  expect(await findInAlbum({ mvUrl: 'https://films.example/7.mp4', photoId: 7 })).toBe(made)
  expect(await findFilm({ mvUrl: null, photoId: 8 })).toBeNull()

  await files.writeText('/external/album/8.mp4', 'film')
  expect(await loadFromAlbum({ mvUrl: null, photoId: 8 })).toBe('/external/album/8.mp4')
  await expect(loadFromAlbum({ mvUrl: null, photoId: 9 })).rejects.toThrow('does not have')
})

test('a film that the album has not taken stays until the user clears the caches', async () => {
  const made = '/temporary/exports/VID_2.mp4'
  await files.writeText(made, 'film')
  const path = await keepFilm(made, '42')
  await device.restart()
  expect(await files.readText(path)).toBe('film')
  await clearDownloads()
  expect(await files.exists(path)).toBe(false)
})
