/*
 * Writes short films from generated clips and checks what `writeDrawnFilm` leaves behind: a film
 * that can be read back, or a rejection with no file at the output path. Projects become films
 * through `editedFilm`, and written pictures are judged by the colour of a single point. The tests
 * share one folder and one output path, so what one leaves is there for the next. The last two
 * replace the global `VideoDecoder` with a subclass that imitates a device in trouble, and put the
 * real one back.
 */
import { create } from '@bufbuild/protobuf'
import { expect, onTestFinished, test, vi } from 'vitest'
import { editedFilm } from '#host/engine/compositor/film.ts'
import { FilmDrawer } from '#host/engine/compositor/film_drawer.ts'
import { writeDrawnFilm } from '#host/engine/compositor/write_drawn_film.ts'
import { colourFilm } from '#host/engine/media/testing/colour_film.ts'
import { look, openFilm, withoutPictures } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

startEngine()
const film = '/temporary/write film/film.mp4'
const written = '/temporary/write film/written.mp4'

test('a film is written whose length is a sum, and so not quite a second', async () => {
  await files.write(film, await colourFilm(1))
  const clip = { assetId: 1n, assetPath: film, clippedRange: { start: 0, duration: 1 } }
  const size = { projectOutputWidth: 160, projectOutputHeight: 320 }
  const project = create(VideoEditorProjectSchema, { ...size, trackAssets: [clip] })
  // The smallest number above 1. Sums of durations miss round numbers in this way, as 0.1 + 0.2
  // gives slightly more than 0.3.
  const length = 1 + Number.EPSILON
  await writeDrawnFilm(editedFilm(project, length), written, new AbortController().signal, () => {})
  // One digit allows a difference of less than 0.05 seconds.
  expect(await openFilm(written).computeDuration()).toBeCloseTo(1, 1)
  expect(await look(written, 0.9, [0.75, 0.5])).toBe('red')
})

// Without a `damage` function the second clip's file is simply absent; with one, it is there but
// spoilt.
test.each([
  ['has gone', MediaFailure.GONE, null],
  ['cannot be decoded', MediaFailure.UNSUPPORTED, withoutPictures],
])('no film is written whose second clip %s', async (_, failure, damage) => {
  const lost = '/temporary/write film/lost.mp4'
  await files.write(film, await colourFilm(1))
  // Files of an earlier run or test would spoil both the missing clip and the final check that
  // nothing was written.
  await files.remove(lost)
  await files.remove(written)
  if (damage) await files.write(lost, damage(await colourFilm(1)))
  const clippedRange = { start: 0, duration: 1 }
  const project = create(VideoEditorProjectSchema, {
    projectOutputWidth: 160,
    projectOutputHeight: 320,
    trackAssets: [
      { assetId: 1n, assetPath: film, clippedRange },
      { assetId: 2n, assetPath: lost, clippedRange },
    ],
  })
  const { signal } = new AbortController()
  const shares: number[] = []
  const writing = writeDrawnFilm(editedFilm(project), written, signal, (share) =>
    shares.push(share),
  )
  await expect(writing).rejects.toMatchObject({ failure })
  // With a missing file the failure comes before any progress is told. A damaged one may be found
  // out later, so nothing is claimed about its progress.
  if (!damage) expect(shares).toEqual([])
  expect(await files.exists(written)).toBe(false)

  // The clip may also be lost while the film is written.
  const drawer = new FilmDrawer(new OffscreenCanvas(160, 320))
  // One moment in each clip: 0.5 lies in the first, which can be drawn, and 1.5 in the second,
  // which has to fail with the same reason.
  const frames = drawer.frames(editedFilm(project), [0.5, 1.5])
  ;(await frames.next()).value?.close()
  await expect(frames.next()).rejects.toMatchObject({ failure })
  drawer.close()
})

test('a clip that cannot be decoded is told of long before its turn', async () => {
  const lost = '/temporary/write film/late.mp4'
  await files.write(film, await colourFilm(1))
  await files.write(lost, withoutPictures(await colourFilm(1)))
  const project = create(VideoEditorProjectSchema, {
    projectOutputWidth: 160,
    projectOutputHeight: 320,
    trackAssets: [
      { assetId: 1n, assetPath: film, clippedRange: { start: 0, duration: 600 } },
      { assetId: 2n, assetPath: lost, clippedRange: { start: 0, duration: 1 } },
    ],
  })
  let done = 0
  const { signal } = new AbortController()
  const writing = writeDrawnFilm(editedFilm(project), written, signal, (share) => {
    done = share
  })
  await expect(writing).rejects.toMatchObject({ failure: MediaFailure.UNSUPPORTED })
  // The bad clip begins at 600 of 601 seconds, a share of about 0.998. A failure that waited for
  // its turn would come after far more progress than 0.9.
  expect(done).toBeLessThan(0.9)
  expect(await files.exists(written)).toBe(false)
})

test('no film is written without a song of it that has gone; a muted one is not missed', async () => {
  await files.write(film, await colourFilm(1))
  const range = { start: 0, duration: 1 }
  const song = { assetId: 2n, assetPath: '/temporary/write film/gone.m4a', clippedRange: range }
  // Only the volume differs between the two calls; the song's file is missing in both.
  const write = (volume: number) => {
    const project = create(VideoEditorProjectSchema, {
      projectOutputWidth: 160,
      projectOutputHeight: 320,
      trackAssets: [{ assetId: 1n, assetPath: film, clippedRange: range }],
      audioAssets: [{ ...song, displayRange: range, volume }],
    })
    return writeDrawnFilm(editedFilm(project), written, new AbortController().signal, () => {})
  }
  await expect(write(1)).rejects.toMatchObject({ failure: MediaFailure.GONE })
  // Passes by not throwing: at volume 0 the same missing song must not stop the film.
  await write(0)
})

test('a film is written on a phone without a decoder for its checks', async () => {
  // Decoders that are configured and not yet closed. With two of them in use, the next `configure`
  // throws, as on a device that has run out of decoders.
  const inUse = new Set<VideoDecoder>()
  class ScarceDecoder extends VideoDecoder {
    override configure(config: VideoDecoderConfig) {
      if (inUse.size === 2) throw new DOMException('there is no decoder', 'OperationError')
      inUse.add(this)
      super.configure(config)
    }
    override close() {
      inUse.delete(this)
      super.close()
    }
  }
  vi.stubGlobal('VideoDecoder', ScarceDecoder)
  onTestFinished(() => void vi.unstubAllGlobals())
  // Each clip has a path of its own, so that they count as sixty different files although their
  // bytes are the same.
  const paths = Array.from({ length: 60 }, (_, index) => `/temporary/write film/${index}.mp4`)
  const clip = await colourFilm(1)
  for (const path of paths) await files.write(path, clip)
  const project = create(VideoEditorProjectSchema, {
    projectOutputWidth: 160,
    projectOutputHeight: 320,
    trackAssets: paths.map((assetPath, index) => ({
      assetId: BigInt(index),
      assetPath,
      clippedRange: { start: 0, duration: index === 0 ? 1 : 2 },
    })),
  })
  // Opens the first two clips at once, while the others are checked.
  const begin = editedFilm(project, 1)
  await writeDrawnFilm(begin, written, new AbortController().signal, () => {})
  expect(await look(written, 0.5, [0.75, 0.5])).toBe('red')
})

test('a film whose decoder hangs ends when it is cancelled, and frees the decoder', async () => {
  const open = new Set<VideoDecoder>()
  // Accepts chunks but never gives a frame or an error, so whoever waits for a picture waits until
  // the job is cancelled. The queue size is a field of its own here and grows with each chunk, as
  // it would in a decoder that is stuck.
  class HangingDecoder extends VideoDecoder {
    override decodeQueueSize = 0
    override configure(config: VideoDecoderConfig) {
      open.add(this)
      super.configure(config)
    }
    override decode() {
      this.decodeQueueSize += 1
    }
    override close() {
      open.delete(this)
      super.close()
    }
  }
  await files.write(film, await colourFilm(6))
  await files.remove(written)
  const clip = { assetId: 1n, assetPath: film, clippedRange: { start: 0, duration: 6 } }
  const size = { projectOutputWidth: 160, projectOutputHeight: 320 }
  const shown = editedFilm(create(VideoEditorProjectSchema, { ...size, trackAssets: [clip] }))

  vi.stubGlobal('VideoDecoder', HangingDecoder)
  onTestFinished(() => void vi.unstubAllGlobals())
  const job = new AbortController()
  const writing = writeDrawnFilm(shown, written, job.signal, () => {})
  // Marks the rejection as handled, since it may come before the `expect` below waits for it.
  // `writing` itself still rejects.
  writing.catch(() => {})
  // Cancelling before a decoder is configured would not show that a hanging one is freed.
  await expect.poll(() => open.size).toBe(1)
  job.abort()
  await expect(writing).rejects.toThrow()
  // Polled, because the decoder may be closed a little after the rejection.
  await expect.poll(() => open.size).toBe(0)
  expect(await files.exists(written)).toBe(false)

  // The real decoder has to be back before the second writing, which shows that the same film and
  // path still work after a cancelled job.
  vi.unstubAllGlobals()
  await writeDrawnFilm(shown, written, new AbortController().signal, () => {})
  // Half a second before the end, so the film has to be written almost to its full six seconds.
  expect(await look(written, 5.5, [0.75, 0.5])).not.toBe('black')
})
