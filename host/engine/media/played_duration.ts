/** How long players show a film: the album tells it, and the editor takes as much. */

import type { Input, InputVideoTrack } from 'mediabunny'
import { type ReadBytes, trimmedEnds } from '#host/engine/media/edit_list.ts'

/** Seconds: the lengths in edit lists are rounded. */
const rounding = 0.01
/** Sound that goes on for fewer seconds only fills its last packet. */
const longestRest = 0.5

/**
 * In seconds. `whole` is the duration of all pictures in the file. Where the sound goes on behind
 * them, as in recordings of a screen that stands still at last, the last picture stays.
 */
export async function playedDuration(
  film: Input,
  track: InputVideoTrack,
  whole: number,
  read: ReadBytes,
): Promise<number> {
  const { pictures, sounds } = await trimmedEnds(read)
  const shown = cut(whole, pictures[(await film.getVideoTracks()).indexOf(track)])
  const sound = await film.getPrimaryAudioTrack()
  if (!sound) return shown
  const end = sounds[(await film.getAudioTracks()).indexOf(sound)]
  const heard = cut(await sound.computeDuration(), end)
  return heard > shown + longestRest ? heard : shown
}

const cut = (duration: number, end = duration) => (end < duration - rounding ? end : duration)
