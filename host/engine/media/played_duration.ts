/** How long players show a film: the album tells it, and the editor takes as much. */

import type { Input } from 'mediabunny'

/** Sound that goes on for fewer seconds only fills its last packet. */
const longestRest = 0.5

/**
 * In seconds. `pictures` is the duration of the pictures alone. Where the sound goes on behind them,
 * as in recordings of a screen that stands still at last, the last picture stays.
 */
export async function playedDuration(film: Input, pictures: number): Promise<number> {
  const sound = await film.getPrimaryAudioTrack()
  const heard = (await sound?.computeDuration()) ?? 0
  return heard > pictures + longestRest ? heard : pictures
}
