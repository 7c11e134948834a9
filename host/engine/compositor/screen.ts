/**
 * What the compositor, in its worker, gets from the page: canvases that the app shows, and speakers.
 * Both ends of the port speak in these messages.
 */

import type { Size } from '#host/engine/media/canvas.ts'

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

export type Sound =
  /** Forgets what is still to be heard, and counts from 0 again. */
  | { readonly kind: 'begin'; readonly run: number }
  /** Follows the piece before; as many values a second as the mixer gives. */
  | { readonly kind: 'piece'; readonly channels: readonly [Float32Array, Float32Array] }
  | { readonly kind: 'end' }

/** Of each piece, when it is heard. */
export interface Heard {
  readonly run: number
  /** Seconds since the run began. */
  readonly played: number
  /** Milliseconds since 1970. */
  readonly at: number
}

/** Milliseconds since 1970, and exact: pages and their workers share it. */
export const timeNow = () => performance.timeOrigin + performance.now()
