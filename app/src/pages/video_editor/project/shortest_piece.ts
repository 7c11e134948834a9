/** Seconds of playback that each clip, sound, subtitle and effect of a project lasts at least. */
export const kShortestPiece = 0.2
