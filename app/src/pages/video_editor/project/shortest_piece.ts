/** The least duration of each clip, sound, subtitle and effect, in seconds of playback. */
export const kShortestPiece = 0.2
