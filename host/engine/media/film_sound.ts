/** Finds the sound of films. */

import type { Input, InputAudioTrack } from 'mediabunny'
import { findPlayedParts } from '#host/engine/media/film_file.ts'
import { soundSamples } from '#host/engine/media/sound_samples.ts'

/**
 * The sound track that can be decoded here, or null. Some phones write a second one in a format of
 * their own.
 */
export async function soundTrack(film: Input): Promise<InputAudioTrack | null> {
  await findPlayedParts(film)
  return film.getPrimaryAudioTrack({ filter: (track) => track.canDecode() })
}

/** The sample rate of what the decoder gives: AAC may be announced with half of it. */
export async function decodedRate(track: InputAudioTrack): Promise<number> {
  const announced = await track.getSampleRate()
  if (announced > 24_000 || (await track.getCodec()) !== 'aac') return announced
  for await (const sample of soundSamples(track, await track.getFirstTimestamp())) {
    sample.close()
    return sample.sampleRate
  }
  return announced
}

/** The longest damage, in seconds, before the whole sound counts as lost. */
const longestDamage = 5

/** Whether the film has a sound that cannot be heard here. */
export async function isSoundLost(film: Input): Promise<boolean> {
  const track = await soundTrack(film)
  if (!track) return (await film.getAudioTracks()).length > 0
  const start = await track.getFirstTimestamp()
  for await (const sample of soundSamples(track, start, start + longestDamage)) {
    sample.close()
    return false
  }
  return (await track.computeDuration()) > 0
}
