/*
 * Checks which files clearDownloads deletes, and that fetchMedia keeps the old file when a text
 * arrives. The second test swaps the network download for one that writes given bytes.
 */
import { expect, test, vi } from 'vitest'
import { clearDownloads, fetchMedia, placeOfFilm, placeOfSound } from '#app/cache/downloads.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { files } from '#platform/files.ts'

const device = startDevice()

test.each(['android', 'ios'] as const)(
  'on %s only downloaded films and sounds are deleted',
  async (platform) => {
    await device.restart({ platform })
    const film = placeOfFilm('7', 'https://films.example/7/film.mp4')
    const sound = placeOfSound('7', 'https://films.example/7/audio.m4a')
    // The font lies in a folder beside the film, where clearDownloads removes only plain files.
    const font = `${film.slice(0, film.lastIndexOf('/'))}/font/Din.ttf`
    const all = [film, sound, font]
    for (const path of all) await files.writeText(path, 'bytes')
    await clearDownloads()
    expect(await Promise.all(all.map(files.exists))).toEqual([false, false, true])
  },
)

test('the login page of a Wi-Fi does not replace a song', async () => {
  const url = 'https://songs.example/8/audio.m4a'
  const song = placeOfSound('8', url)
  const bring = (bytes: Uint8Array) =>
    vi.spyOn(HttpManager.instance, 'download').mockImplementationOnce(async (_, path) => {
      await files.write(path, bytes)
      return true
    })
  bring(Uint8Array.of(0, 1))
  expect(await fetchMedia(url, song)).toBe(true)
  // These bytes are 60, 112 and 62: all are at least 9, so they count as text, unlike 0 and 1
  // above.
  bring(new TextEncoder().encode('<p>'))
  await expect(fetchMedia(url, song)).rejects.toThrow()
  expect(await files.read(song)).toEqual(Uint8Array.of(0, 1))
  // The rejected download lay beside the song with ".new" after its name, and must be gone too.
  expect(await files.list(song.slice(0, song.lastIndexOf('/')))).toHaveLength(1)
})
