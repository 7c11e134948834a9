/** One sound of a project while it is heard: read from its file, at its speed. */

import { FileSound } from '#host/engine/compositor/sound/file_sound.ts'
import type { ProjectSound } from '#host/engine/compositor/sound/project_sounds.ts'
import { reachOf, resample } from '#host/engine/compositor/sound/resample.ts'
import { type Stereo, sampleRate } from '#host/engine/compositor/sound/stereo.ts'

export interface Sounding {
  /** The next frames, beginning with this one of the project. */
  read(frame: number, count: number): Promise<Stereo>
  close(): Promise<void>
}

/** Null where the file has no sound. */
export async function startSounding(sound: ProjectSound): Promise<Sounding | null> {
  const file = await FileSound.open(sound.path)
  return (
    file && {
      read(frame, count) {
        const from = sound.placeAt(frame)
        return readAt(file, from, (sound.placeAt(frame + count) - from) / count, count)
      },
      close: () => file.close(),
    }
  )
}

/** Frames of the mix, taken from `start` seconds on, each `step` seconds after the one before. */
async function readAt(file: FileSound, start: number, step: number, count: number) {
  const first = start * file.sampleRate
  const width = step * file.sampleRate
  if (file.sampleRate === sampleRate && Math.abs(width - 1) < 1e-6) {
    return file.read(Math.round(first), Math.round(first) + count)
  }
  const reach = reachOf(width)
  const from = Math.floor(first) - reach
  const sound = await file.read(from, Math.ceil(first + count * width) + reach)
  return resample(sound, first - from, width, count)
}
