/** The state of a film in a player. Every change makes a new value. */

import type { Size } from '#proto/size.ts'

export interface BQVideoPlayerValue {
  /**
   * The texture that shows the picture; null without a player. It changes when the film is
   * reopened.
   */
  readonly textureId: number | null
  /** In milliseconds, like the position. Null until the film is prepared, 0 for a live stream. */
  readonly duration: number | null
  readonly position: number
  /** How far the film is loaded, in milliseconds. */
  readonly buffered: number
  /** In pixels. */
  readonly size: Size | null
  /** Whether the film is to play; it may still have to load. */
  readonly isPlaying: boolean
  /** Whether the film was started and then paused; false for a film that was never started. */
  readonly isPaused: boolean
  readonly isLooping: boolean
  readonly isBuffering: boolean
  readonly isCompleted: boolean
  /** Whether the first picture is visible. */
  readonly isRendered: boolean
  readonly speed: number
  readonly leftVolume: number
  readonly rightVolume: number
  /** Set when the player has given up; `play` tries again. */
  readonly errorCode: string | null
}

export const initialPlayerValue: BQVideoPlayerValue = {
  textureId: null,
  duration: null,
  position: 0,
  buffered: 0,
  size: null,
  isPlaying: false,
  isPaused: false,
  isLooping: false,
  isBuffering: false,
  isCompleted: false,
  isRendered: false,
  speed: 1,
  leftVolume: 1,
  rightVolume: 1,
  errorCode: null,
}

/** Width by height; 1 while the size is not known. */
export function aspectRatioOf({ size }: BQVideoPlayerValue): number {
  return size && size.width > 0 && size.height > 0 ? size.width / size.height : 1
}
