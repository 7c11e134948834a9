/**
 * The messages between the compositor's worker and the page, which gives it canvases and speakers.
 */

import type { Size } from '#proto/size.ts'

/** The worker asks for a screen or gives one back. */
export type ScreenRequest =
  | ({ readonly kind: 'open'; readonly request: number } & Size)
  | { readonly kind: 'close'; readonly textureId: number }

export interface OpenedScreen {
  readonly request: number
  /** By which the app shows it. */
  readonly textureId: number
  readonly canvas: OffscreenCanvas
  /** Takes `Sound`, answers with `Heard`. */
  readonly speaker: MessagePort
}

/** The page's message that all screens have lost their pictures. */
export const picturesLost = 'pictures lost'

export type Sound =
  /** Forgets what is still to be heard, and counts from 0 again. */
  | { readonly kind: 'begin'; readonly run: number }
  /** Consecutive samples at the mixer's sample rate. */
  | { readonly kind: 'piece'; readonly channels: readonly [Float32Array, Float32Array] }
  | { readonly kind: 'end' }

/** The time at which a piece is heard, for A/V sync. */
export interface Heard {
  readonly run: number
  /** Seconds since the run began. */
  readonly played: number
  /** Milliseconds since 1970. */
  readonly at: number
}

/** Milliseconds since 1970, with a high resolution: pages and their workers share this clock. */
export const timeNow = () => performance.timeOrigin + performance.now()
