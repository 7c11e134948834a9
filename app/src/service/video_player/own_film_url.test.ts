import { expect, test, vi } from 'vitest'
import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import { findFilm, pathInAlbum } from '#app/cache/own_films.ts'
import { readOwnVideo } from '#app/model/video_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { findOwnFilmUrl } from '#app/service/video_player/own_film_url.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'

vi.mock('#app/cache/own_films.ts', { spy: true })
const device = startDevice()

test('an own film plays from the phone, and otherwise at a new address after a failure', async () => {
  const [known, present] = [
    'https://films.example/7.mp4?sign=1',
    'https://films.example/7.mp4?sign=2',
  ]
  vi.spyOn(HttpService, 'requestMyVideoUrl').mockResolvedValue(present)
  const film = readOwnVideo({ productId: '7', videoUrl: known, sourceType: 3 })
  expect(await findOwnFilmUrl(film, null)).toBeNull()
  expect(await findOwnFilmUrl(film, known)).toBe(present)

  const path = '/external/res/7.mp4'
  await files.write(path, new Uint8Array(4))
  await fileCacheManager.putCache('7', 0, path)
  expect(await findOwnFilmUrl(film, null)).toBe(path)
  expect(await findOwnFilmUrl(film, path)).toBe(present)
})

test('an iPhone gets a film from the cloud only where it has no new address', async () => {
  await device.restart({ platform: 'ios' })
  vi.mocked(findFilm).mockResolvedValue('an-id')
  vi.mocked(pathInAlbum).mockClear().mockResolvedValue('/album/7.mp4')
  const film = readOwnVideo({ productId: '7', sourceType: 3 })
  const request = vi.spyOn(HttpService, 'requestMyVideoUrl').mockResolvedValue('new')
  expect(await findOwnFilmUrl(film, 'old')).toBe('new')
  expect(pathInAlbum).not.toHaveBeenCalled()
  request.mockResolvedValue(null)
  expect(await findOwnFilmUrl(film, 'old')).toBe('/album/7.mp4')
})
