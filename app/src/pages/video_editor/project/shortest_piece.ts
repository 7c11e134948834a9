/** The least duration of each clip, sound, subtitle and effect, in seconds of playback. */
export const kShortestPiece = 0.2

/** Epsilon in seconds, for rounding errors in times that were computed in different ways. */
const kRounding = 1e-4

/**
 * Whether there is enough room for a new piece or, with `length`, for one that may already be
 * shorter, such as a short sound or a subtitle in a clip that was sped up.
 */
export const checkDurationAvailable = (room: number, length = kShortestPiece): boolean =>
  room >= Math.min(length, kShortestPiece) - kRounding
