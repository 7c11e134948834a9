/** Maps the speeds of clips to the slider of the speed panel, which ends at 4. */

import { kShortestPiece } from '#app/pages/video_editor/project/shortest_piece.ts'

/** Below normal speed the places stand for these, 0.2 apart. */
const slowSpeeds = [0.2, 0.3, 0.5, 0.7, 0.8, 1]

export const speedAt = (place: number): number =>
  place >= 1 ? Math.round(place * 5) / 5 : (slowSpeeds[Math.round(place * 5)] ?? 1)

export const placeOf = (speed: number): number =>
  speed > 1 ? speed : slowSpeeds.findIndex((slow) => slow >= speed) / 5

/** `duration` in seconds, at normal speed. */
export function highestSpeed(duration: number): number {
  const times = duration / kShortestPiece
  // Rounded: quotients miss whole numbers by floating-point errors.
  return times >= 1 ? Math.floor(times * 5 + 1e-6) / 5 : speedAt(times)
}
