/** A recording whose tone tells the time. */

import { files } from '#platform/files.ts'

const sampleRate = 44_100

/** A WAV file with a second of each tone, in hertz; 0 is a silent second. */
export async function saveTones(path: string, tones: readonly number[]): Promise<void> {
  const size = tones.length * sampleRate * 2
  const bytes = new Uint8Array(44 + size)
  const view = new DataView(bytes.buffer)
  const text = (position: number, value: string) =>
    bytes.set(new TextEncoder().encode(value), position)
  text(0, 'RIFF')
  view.setUint32(4, 36 + size, true)
  text(8, 'WAVEfmt ')
  view.setUint32(16, 16, true)
  view.setUint16(20, 1, true) // uncompressed
  view.setUint16(22, 1, true) // channels
  view.setUint32(24, sampleRate, true)
  view.setUint32(28, sampleRate * 2, true)
  view.setUint16(32, 2, true)
  view.setUint16(34, 16, true)
  text(36, 'data')
  view.setUint32(40, size, true)
  for (const [second, tone] of tones.entries()) {
    for (let frame = 0; frame < sampleRate; frame++) {
      const value = Math.sin((2 * Math.PI * tone * frame) / sampleRate) * 16_000
      view.setInt16(44 + (second * sampleRate + frame) * 2, value, true)
    }
  }
  await files.write(path, bytes)
}
