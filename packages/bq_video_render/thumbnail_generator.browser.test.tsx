/*
 * Draws stills from a film with the started engine, and checks how pending pictures end: drawn,
 * cancelled by the limit, or given up by a release. The film is written once and shared by the
 * tests. The last test checks the error for a project that cannot be opened.
 */
import { beforeAll, expect, test } from 'vitest'
import { colourFilm, look } from '#host/engine/media/testing/colour_film.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { createProjectWithFileArray, ThumbnailGenerator } from '#packages/bq_video_render/index.ts'
import { files } from '#platform/files.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

startEngine()
const film = '/temporary/thumbnail generator/film.mp4' // shown at 160 × 320

beforeAll(async () => files.write(film, await colourFilm(4)))

/**
 * Requests the seconds 0 to count - 1 without waiting in between, so all of them are pending
 * together. The box of 50 × 50 is wider than the film's 160 × 320, so the width becomes 50 * 160 /
 * 320 = 25.
 */
const stills = (generator: ThumbnailGenerator, count: number) =>
  Array.from(
    { length: count },
    (_, time) => generator.getThumbAsync({ time, width: 50, height: 50, keepsShape: true }).picture,
  )

test('pictures have the shape of the first clip; one too many cancels the oldest', async () => {
  const generator = new ThumbnailGenerator(await createProjectWithFileArray([film]), 3)
  const other = new ThumbnailGenerator(await createProjectWithFileArray([film]), 3)
  // With a limit of 3, the fourth request cancels the first.
  const [first, ...rest] = stills(generator, 4)
  const others = stills(other, 3)
  expect(await first).toBeNull()
  expect(await Promise.all((await Promise.all(rest)).map(look))).toEqual([
    expect.stringContaining('25 × 50'),
    expect.stringContaining('25 × 50'),
    expect.stringContaining('25 × 50'),
  ])
  expect((await Promise.all(others)).every(Boolean)).toBe(true)
  generator.release()
  other.release()
})

test('the release of a generator ends the wait for its pictures', async () => {
  const generator = new ThumbnailGenerator(await createProjectWithFileArray([film]))
  const waiting = stills(generator, 4)
  generator.release()
  expect(await Promise.all(waiting)).toEqual([null, null, null, null])
})

test('a missing file is told with the code of the library', async () => {
  const missing = createProjectWithFileArray([film, '/temporary/nothing.mp4'])
  await expect(missing).rejects.toMatchObject({
    message: 'open project failed,errorCode:1',
    failure: MediaFailure.GONE,
  })
})
