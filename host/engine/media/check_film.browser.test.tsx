/*
 * Checks one film while the page's own decoder fails, so that a pass can only come from a check
 * that is already remembered. Then the film is overwritten, which has to make that pass worthless.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { itemPath } from '#host/device/native/album_contract.ts'
import { checkFilm } from '#host/engine/media/check_film.ts'
import { colourFilm } from '#host/engine/media/testing/colour_film.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { getFullSizeFile } from '#packages/plumo_album/index.ts'
import { files } from '#platform/files.ts'

startEngine()
afterEach(() => vi.unstubAllGlobals())

test('a film that was picked needs no other check, in any worker, until it is overwritten', async () => {
  const id = 'check film/film.mp4'
  const film = itemPath(id)
  await files.write(film, await colourFilm(1))
  const isGood = () =>
    checkFilm(film).then(
      () => true,
      () => false,
    )
  // All decoders of this page are busy, but not those of the engine's workers.
  class BusyDecoder extends VideoDecoder {
    override configure() {
      throw new DOMException('there is no decoder', 'OperationError')
    }
  }
  vi.stubGlobal('VideoDecoder', BusyDecoder)
  expect(await isGood()).toBe(false)
  await getFullSizeFile(id)
  // The stub is still in place; it polls because the news may come after the call has returned.
  await expect.poll(isGood).toBe(true)

  await files.write(film, await colourFilm(2, 'cyan'))
  // Another version means another key, so the check runs again and meets the stub.
  expect(await isGood()).toBe(false)
  vi.unstubAllGlobals()
  // Failures are not remembered, so the same version can pass now.
  expect(await isGood()).toBe(true)
})
