/** Exports a film to a file: renders each frame, and mixes its sound. */

import type { AudioSample } from 'mediabunny'
import { type Film, frameRate } from '#host/engine/compositor/film.ts'
import { FilmDrawer } from '#host/engine/compositor/film_drawer.ts'
import { Mixer, sampleRate } from '#host/engine/compositor/mixer.ts'
import { projectSounds } from '#host/engine/compositor/sound/project_sounds.ts'
import { writeFilm } from '#host/engine/film_writer/write_film.ts'
import { checkPicture } from '#host/engine/media/check_film.ts'
import { stereoSample } from '#host/engine/media/downmix.ts'
import { fileVersion } from '#host/engine/media/file_version.ts'
import { readAhead } from '#host/engine/media/read_ahead.ts'
import { evenSize } from '#host/engine/media/slot_geometry.ts'
import { files } from '#platform/files.ts'

/** Frames of sound that are mixed at a time: those of a second. */
const mostFrames = sampleRate

/**
 * Fails where a clip gives no picture, and before anything is written where a file has gone.
 *
 * The file gets its name once it is complete; a partial one is deleted. `progress` gets the share
 * that is done, from 0 to 1.
 */
export async function writeDrawnFilm(
  film: Film,
  path: string,
  signal: AbortSignal,
  progress: (share: number) => void,
): Promise<void> {
  const { clock, project } = film
  const clips = [...project.trackAssets, ...project.animatedSubAssets].map((clip) => clip.assetPath)
  const sounds = projectSounds(project, clock).map(({ path }) => path)
  await Promise.all([...clips, ...sounds].map(fileVersion))
  if (await renderWhileChecking(clips, film, path, signal, progress)) return
  // Phones have few decoders: the check and the film may have taken them from each other.
  await checkClips(clips, signal)
  await renderFilm(film, path, signal, progress)
}

/** Returns false where it has failed before all clips had stood their check. */
async function renderWhileChecking(
  clips: readonly string[],
  film: Film,
  path: string,
  signal: AbortSignal,
  progress: (share: number) => void,
): Promise<boolean> {
  const check = new AbortController()
  const writing = AbortSignal.any([signal, check.signal])
  let isChecked = false
  checkClips(clips, writing).then(
    () => {
      isChecked = true
    },
    (error) => check.abort(error),
  )
  try {
    await renderFilm(film, path, writing, progress)
    return true
  } catch (error) {
    if (isChecked || signal.aborted) throw error
    return false
  } finally {
    check.abort()
  }
}

async function renderFilm(
  film: Film,
  path: string,
  signal: AbortSignal,
  progress: (share: number) => void,
): Promise<void> {
  const { clock } = film
  const { width, height } = evenSize(film.size)
  const length = clock.playedAt(film.length)
  const { coverPath } = film
  const drawer = new FilmDrawer(new OffscreenCanvas(width, height))
  const mixer = new Mixer(film)
  /** Seconds of sound in the file. Frames wait for it, or the muxer would have to buffer them. */
  let heard = 0
  let tellHeard = () => {}
  try {
    await writeFilm(path, signal, {
      width,
      height,
      rotation: 0,
      length,
      // Lists do without one that has gone.
      cover: coverPath ? await files.read(coverPath).catch(() => undefined) : undefined,
      async addFrames(encoder) {
        const count = Math.max(1, Math.round(length * frameRate))
        const times = Array.from({ length: count }, (_, index) => index / frameRate)
        let done = 0
        for await (const picture of drawer.frames(
          film,
          times.map((time) => clock.projectAt(time)),
        )) {
          const time = times[done] ?? 0
          while (heard <= time) {
            await new Promise<void>((resolve) => {
              tellHeard = resolve
            })
          }
          const frame = new VideoFrame(picture, { timestamp: time * 1e6 })
          picture.close()
          await encoder.add(frame)
          signal.throwIfAborted()
          done += 1
          progress(done / count)
        }
      },
      sound: {
        codec: 'aac',
        channels: 2,
        async add(track) {
          try {
            const pieces = mixedSound(mixer, length)
            for await (const piece of readAhead(pieces, 1, (left) => left.close())) {
              using added = piece
              signal.throwIfAborted()
              await track.add(added)
              heard = added.timestamp + added.duration
              tellHeard()
            }
          } finally {
            heard = Number.POSITIVE_INFINITY // no frame must wait for sound any more
            tellHeard()
          }
        },
      },
    })
  } finally {
    mixer.close()
    drawer.close()
  }
}

/**
 * Tells of a clip without a picture long before it is drawn. The first one is drawn at once. The
 * checks run one after the other, since the film needs decoders too.
 */
async function checkClips([first, ...others]: readonly string[], signal: AbortSignal) {
  for (const clip of new Set(others)) {
    if (signal.aborted) return
    if (clip !== first) await checkPicture(clip)
  }
}

/** Mixes the next piece while the one before is encoded. */
async function* mixedSound(mixer: Mixer, length: number): AsyncGenerator<AudioSample, void> {
  // Lengths are sums with rounding errors: what is left at the end may be less than a frame.
  const end = Math.round(length * sampleRate)
  for (let first = 0; first < end; first += mostFrames) {
    const frames = Math.min(mostFrames, end - first)
    const timestamp = first / sampleRate
    yield stereoSample(await mixer.mix(first, frames), { sampleRate, timestamp })
  }
}
