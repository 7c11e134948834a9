/** Maps the speeds of clips to the slider of the speed panel, which ends at 4. */

import { kShortestPiece } from '#app/pages/video_editor/project/shortest_piece.ts'

/** The speeds at the slider positions from 0 to 1, in steps of 0.2. */
const slowSpeeds = [0.2, 0.3, 0.5, 0.7, 0.8, 1]

export const speedAt = (place: number): number =>
  place >= 1 ? Math.round(place * 5) / 5 : (slowSpeeds[Math.round(place * 5)] ?? 1)

export const placeOf = (speed: number): number =>
  speed > 1 ? speed : slowSpeeds.findIndex((slow) => slow >= speed) / 5

/**
 * The highest speed at which a clip is still long enough. `duration` in seconds, at normal speed.
 */
export function highestSpeed(duration: number): number {
  const times = duration / kShortestPiece
  // The epsilon makes up for floating-point errors below whole numbers.
  return times >= 1 ? Math.floor(times * 5 + 1e-6) / 5 : speedAt(times)
}
