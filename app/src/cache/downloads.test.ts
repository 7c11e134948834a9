import { expect, test } from 'vitest'
import { clearDownloads, placeOfFilm, placeOfSound } from '#app/cache/downloads.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'

const device = startDevice()

test.each(['android', 'ios'] as const)(
  'on %s only downloaded films and sounds are deleted',
  async (platform) => {
    await device.restart({ platform })
    const film = placeOfFilm('7', 'https://films.example/7/film.mp4')
    const sound = placeOfSound('7', 'https://films.example/7/audio.m4a')
    const font = `${film.slice(0, film.lastIndexOf('/'))}/font/Din.ttf`
    const all = [film, sound, font]
    for (const path of all) await files.writeText(path, 'bytes')
    await clearDownloads()
    expect(await Promise.all(all.map(files.exists))).toEqual([false, false, true])
  },
)
