/** One audible sound of a project: decoded, at its speed, with denoising and voice effects. */

import { denoised } from '#host/engine/compositor/sound/denoise.ts'
import { openFileSound } from '#host/engine/compositor/sound/file_sound.ts'
import type { ProjectSound } from '#host/engine/compositor/sound/project_sounds.ts'
import { kernelRadius, resample } from '#host/engine/compositor/sound/resample.ts'
import { type Recorded, type Stereo, sampleRate } from '#host/engine/compositor/sound/stereo.ts'
import { Stretcher } from '#host/engine/compositor/sound/stretcher.ts'
import { type Voice, voiceOf } from '#host/engine/compositor/sound/voices.ts'

export interface SoundSource {
  /** `count` frames from the project's frame `frame` on. They must be read in sequence. */
  read(frame: number, count: number): Promise<Stereo>
  close(): Promise<void>
}

/** Null where the file has no sound. When `signal` aborts, pending reads get silence. */
export async function openSoundSource(
  sound: ProjectSound,
  signal: AbortSignal,
): Promise<SoundSource | null> {
  const file = await openFileSound(sound.path, signal)
  try {
    return file && (await withVoice(sound, file))
  } catch (error) {
    await file?.close()
    throw error
  }
}

async function withVoice(sound: ProjectSound, file: Recorded): Promise<SoundSource> {
  const recorded = sound.filter?.enableDenoise ? await denoised(file) : file
  const voice = voiceOf(sound.filter?.audioChangeType)
  const isPlain = voice.pitch === 0 && (sound.pitchFollows || !sound.changesSpeed)
  const sounding = isPlain
    ? resampled(sound, recorded)
    : await timeStretched(sound, recorded, voice)
  const effect = voice.effect?.()
  if (!effect) return sounding
  return { ...sounding, read: async (frame, count) => effect(await sounding.read(frame, count)) }
}

/** By resampling, as from a tape: the pitch follows the speed. */
function resampled(sound: ProjectSound, recorded: Recorded): SoundSource {
  return {
    async read(frame, count) {
      const first = sound.placeAt(frame) * sampleRate
      const step = (sound.placeAt(frame + count) * sampleRate - first) / count
      if (Math.abs(step - 1) < 1e-6) {
        return recorded.read(Math.round(first), Math.round(first) + count)
      }
      const from = Math.floor(first) - kernelRadius(step)
      const to = Math.ceil(first + count * step) + kernelRadius(step)
      return resample(await recorded.read(from, to), first - from, step, count)
    },
    close: () => recorded.close(),
  }
}

/** By time stretching: the pitch does not depend on the speed. */
async function timeStretched(
  sound: ProjectSound,
  recorded: Recorded,
  voice: Voice,
): Promise<SoundSource> {
  const stretcher = await Stretcher.open()
  const { lead, delay } = stretcher
  const placeAt = (frame: number) => Math.round(sound.placeAt(frame) * sampleRate)
  let hasBegun = false

  async function make(frame: number, count: number): Promise<Stereo> {
    const from = placeAt(frame)
    const to = placeAt(frame + count)
    const faster = sound.pitchFollows ? 12 * Math.log2((to - from) / count) : 0
    stretcher.tune(voice.pitch + faster, voice.formants + faster)
    return stretcher.process(await recorded.read(from + lead, to + lead), count)
  }

  return {
    async read(frame, count) {
      if (!hasBegun) {
        hasBegun = true
        const first = placeAt(frame)
        const speed = (placeAt(frame + count) - first) / count
        stretcher.begin(await recorded.read(first - lead, first + lead), speed)
        // Skips the output latency of the stretcher.
        for (let late = 0; late < delay; late += count) {
          await make(frame + late, Math.min(count, delay - late))
        }
      }
      return make(frame + delay, count)
    },
    async close() {
      stretcher.close()
      await recorded.close()
    },
  }
}
