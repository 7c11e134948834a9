import { expect, test } from 'vitest'
import { clearFetchedFilms, placeOfFilm } from '#app/service/video_player/fetched_films.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'

const device = startDevice()

test.each(['android', 'ios'] as const)(
  'on %s films go, and nothing beside them',
  async (platform) => {
    await device.restart({ platform })
    const film = placeOfFilm('https://films.example/7/film.mp4')
    const font = `${film.slice(0, film.lastIndexOf('/'))}/font/Din.ttf`
    for (const path of [film, font]) await files.writeText(path, 'bytes')
    await clearFetchedFilms()
    expect([await files.exists(film), await files.exists(font)]).toEqual([false, true])
  },
)
