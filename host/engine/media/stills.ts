/** Thumbnails of videos and photos, scaled to the size at which they are shown. */

import { type Input, type InputVideoTrack, VideoSampleSink } from 'mediabunny'
import { BatchQueue, type Job } from '#host/engine/media/batch_queue.ts'
import { ByteCache } from '#host/engine/media/byte_cache.ts'
import { squarePixels } from '#host/engine/media/decoded_frame.ts'
import { encodeStill, type StillSize } from '#host/engine/media/encode_still.ts'
import { fileVersion } from '#host/engine/media/file_version.ts'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { frameAt } from '#host/engine/media/film_frames.ts'
import { isPhoto, readSmallBitmap } from '#host/engine/media/photo_file.ts'
import { pictureLoad } from '#host/engine/media/picture_load.ts'
import { timeInFile } from '#host/engine/media/played_parts.ts'
import { seekPointBefore } from '#host/engine/media/seek_points.ts'
import { workUrgently } from '#host/engine/media/urgent_work.ts'

export interface StillRequest extends StillSize {
  readonly path: string
  /** The time within the film, clamped to its first and last frame. */
  readonly seconds: number
  /**
   * The key frame before may stand for the frame where it is at most so many seconds earlier: then
   * only one frame is decoded.
   */
  readonly early?: number
}

type StillJob = Job<StillRequest, Uint8Array>

/** Epsilon for comparing timestamps, in seconds: a frame may begin so much later than asked. */
const tolerance = 0.001

const drawn = new ByteCache(32 * 1024 ** 2)
/** Each is decoded on one core only, and a browser has six connections to load them. */
const photos = new BatchQueue<StillRequest, Uint8Array>(6, drawPhoto)
/** More video decoders in parallel are not faster, and of large pictures one fills the memory of four. */
const films = new BatchQueue<StillRequest, Uint8Array>(4, drawFrames)

export const isDrawingStills = () => photos.isBusy || films.isBusy

/** An encoded picture. Rejects as soon as `signal` aborts. */
export async function drawStill(request: StillRequest, signal?: AbortSignal): Promise<Uint8Array> {
  const { path, seconds, early = 0, width, height, fit } = request
  const file = `${path}:${await fileVersion(path)}`
  const key = [file, seconds, early, width, height, fit].join(':')
  const known = drawn.get(key)
  if (known) return known

  const still = (await isPhoto(path))
    ? await photos.add(file, request, signal)
    : await drawFrame(file, request, signal)
  drawn.set(key, still)
  return still
}

/** Frames of the same GOP are batched, so that it is decoded once. */
async function drawFrame(file: string, request: StillRequest, signal?: AbortSignal) {
  const { path, seconds, early = 0 } = request
  const { start, load } = await readFilm(path, async (film) => {
    const track = await videoTrack(film)
    const key = await seekPointBefore(track, seconds + tolerance, { metadataOnly: true })
    return { start: key ?? 0, load: await pictureLoad(track) }
  })
  const chosen = seconds - start <= early ? start : seconds
  const draw = () => films.add(`${file}:${start}`, { ...request, seconds: chosen }, signal, load)
  return load > 1 ? workUrgently(draw) : draw()
}

async function drawPhoto(jobs: readonly StillJob[]): Promise<void> {
  const { path = '' } = jobs[0]?.request ?? {}
  const box = {
    width: Math.max(...jobs.map(({ request }) => request.width)),
    height: Math.max(...jobs.map(({ request }) => request.height)),
  }
  const photo = await readSmallBitmap(path, box)
  for (const { request, resolve } of jobs) resolve(encodeStill(photo, request))
  photo.close()
}

async function drawFrames(jobs: readonly StillJob[]): Promise<void> {
  await readFilm(jobs[0]?.request.path ?? '', (film) => drawFramesOf(film, jobs))
}

async function drawFramesOf(film: Input, jobs: readonly StillJob[]): Promise<void> {
  const track = await videoTrack(film)
  const first = await track.getFirstTimestamp()
  const sorted = jobs.toSorted((one, other) => one.request.seconds - other.request.seconds)
  const times = sorted.map(({ request }) => Math.max(first, request.seconds) + tolerance)
  for await (const frame of framesAt(track, times)) {
    const job = sorted.shift()
    job?.resolve(encodeStill(frame, job.request))
    frame.close()
  }
}

/** Decodes a GOP once for all its frames; a damaged one, which is rare, once for each. */
async function* framesAt(track: InputVideoTrack, times: readonly number[]) {
  const left = [...times]
  const withSquarePixels = await squarePixels(track)
  try {
    const places = times.map((time) => timeInFile(track, time))
    for await (const frame of new VideoSampleSink(track).samplesAtTimestamps(places)) {
      if (!frame) break
      left.shift()
      yield withSquarePixels(frame)
    }
  } catch (error) {
    console.warn('the film is damaged:', error)
  }
  for (const time of left) yield await frameAt(track, time)
}
