/** Recordings that a test can tell by their tones. */

import { files } from '#platform/files.ts'

const sampleRate = 44_100

/** A second of each tone, in hertz; 0 is a silent second. */
export function saveTones(path: string, tones: readonly number[]): Promise<void> {
  return saveSound(
    path,
    tones.length,
    (time) => Math.sin(2 * Math.PI * (tones[Math.floor(time)] ?? 0) * time) / 2,
  )
}

/** A WAV file of a wave, which is told by the time in seconds. */
export async function saveSound(path: string, seconds: number, wave: (time: number) => number) {
  const size = seconds * sampleRate * 2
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
  for (let frame = 0; frame < seconds * sampleRate; frame++) {
    view.setInt16(44 + frame * 2, wave(frame / sampleRate) * 32_767, true)
  }
  await files.write(path, bytes)
}
