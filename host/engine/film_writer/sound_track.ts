/** The audio track of new films. */

import { AudioSampleSource, canEncodeAudio, Quality } from 'mediabunny'

/**
 * Every player decodes AAC. Opus is encoded much faster, for files that the app keeps to itself.
 */
export type SoundCodec = 'aac' | 'opus'

let canEncodeAac: Promise<void> | null = null

/** Takes sound of any sample rate and of any number of channels. */
export async function newSoundTrack(
  codec: SoundCodec,
  channels: number,
): Promise<AudioSampleSource> {
  if (codec === 'aac') {
    canEncodeAac ??= loadAacEncoder().catch((error) => {
      canEncodeAac = null // the next film tries again
      throw error
    })
    await canEncodeAac
  }
  return new AudioSampleSource({
    codec,
    quality: new Quality({ bitrate: 128_000 }),
    transform: { sampleRate: 48_000, numberOfChannels: Math.min(channels, 2) },
  })
}

/** Not every browser has an AAC encoder of its own; this one is compiled to WebAssembly. */
async function loadAacEncoder(): Promise<void> {
  if (await canEncodeAudio('aac')) return
  const { registerAacEncoder } = await import('@mediabunny/aac-encoder')
  registerAacEncoder()
}
