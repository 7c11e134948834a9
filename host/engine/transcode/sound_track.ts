/** The sound of new films: AAC, which all phones, players and servers know. */

import { AudioSampleSource, canEncodeAudio, Quality } from 'mediabunny'

let canEncode: Promise<void> | null = null

/** Takes sound of any sample rate and of any number of channels. */
export async function newSoundTrack(channels: number): Promise<AudioSampleSource> {
  canEncode ??= bringEncoder().catch((error) => {
    canEncode = null // the next film tries again
    throw error
  })
  await canEncode
  return new AudioSampleSource({
    codec: 'aac',
    quality: new Quality({ bitrate: 128_000 }),
    transform: { sampleRate: 48_000, numberOfChannels: Math.min(channels, 2) },
  })
}

/** Not every browser has an encoder of its own. */
async function bringEncoder(): Promise<void> {
  if (await canEncodeAudio('aac')) return
  const { registerAacEncoder } = await import('@mediabunny/aac-encoder')
  registerAacEncoder()
}
