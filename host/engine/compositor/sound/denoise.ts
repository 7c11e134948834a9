/** Noise suppression for recordings, which leaves voices. */

import { SoundWindow } from '#host/engine/compositor/sound/sound_window.ts'
import type { Recorded, Stereo } from '#host/engine/compositor/sound/stereo.ts'
import { once } from '#platform/once.ts'

/** The library takes samples in the range of 16-bit integers. */
const scale = 32_768

const loadLibrary = once(async () => {
  const { Rnnoise } = await import('@shiguredo/rnnoise-wasm')
  return Rnnoise.load()
})

export async function denoised(recorded: Recorded): Promise<Recorded> {
  const library = await loadLibrary()
  const { frameSize } = library
  /** The latency of the library: two of its frames. */
  const delay = 2 * frameSize
  const sides = [library.createDenoiseState(), library.createDenoiseState()] as const
  const clean = new SoundWindow()
  /** The read position in the recording. */
  let position: number | null = null

  return {
    async read(start, end) {
      position ??= start
      while (position - delay < end) {
        const sound = await recorded.read(position, position + frameSize)
        const cleanSide = (side: 0 | 1) => {
          const samples = sound[side].map((value) => value * scale)
          sides[side].processFrame(samples)
          return samples.map((value) => value / scale)
        }
        const piece: Stereo = [cleanSide(0), cleanSide(1)]
        clean.add(position - delay, piece)
        position += frameSize
      }
      return clean.take(start, end)
    },
    async close() {
      for (const side of sides) side.destroy()
      await recorded.close()
    },
  }
}
