/** The audio track of new films. */

import { AudioSampleSource, canEncodeAudio, Quality } from 'mediabunny'
import { once } from '#platform/once.ts'

/**
 * Every player decodes AAC. Opus is encoded much faster, for files that the app keeps to itself.
 */
export type SoundCodec = 'aac' | 'opus'

/** Takes sound of any sample rate and of any number of channels. */
export async function newSoundTrack(
  codec: SoundCodec,
  channels: number,
): Promise<AudioSampleSource> {
  if (codec === 'aac') await loadAacEncoder()
  return new AudioSampleSource({
    codec,
    quality: new Quality({ bitrate: 128_000 }),
    transform: { sampleRate: 48_000, numberOfChannels: Math.min(channels, 2) },
  })
}

/** Not every browser has an AAC encoder of its own; this one is compiled to WebAssembly. */
const loadAacEncoder = once(async () => {
  if (await canEncodeAudio('aac')) return
  const { registerAacEncoder } = await import('@mediabunny/aac-encoder')
  registerAacEncoder()
})
