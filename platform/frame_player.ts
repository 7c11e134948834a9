/**
 * The phone's player for one file, which also gives single pictures of it. A player is known by the
 * texture that shows its picture, and tells what happens to it on an event channel of its own.
 */

import { eventContract, methodContract } from '#platform/channel_contract.ts'
import type { Float64 } from '#platform/standard_codec.ts'

interface FramePlayerRequest {
  readonly textureId: number
}

export interface FramePlayerMethods {
  /** To be called before the first player is made. */
  init(): void
  /** "file://" and a path of the phone, or a web address. */
  create(film: { readonly uri: string }): { readonly textureId: number }
  setLooping(request: FramePlayerRequest & { readonly looping: boolean }): void
  /** From 0 to 1. */
  setVolume(request: FramePlayerRequest & { readonly volume: Float64 }): void
  play(request: FramePlayerRequest): void
  pause(request: FramePlayerRequest): void
  /** Milliseconds, like all times here. */
  seekTo(request: FramePlayerRequest & { readonly location: number }): void
  position(request: FramePlayerRequest): number
  /** The current frame, encoded; null where the film cannot be played. */
  dumpNextFrame(request: FramePlayerRequest): Uint8Array | null
  dispose(request: FramePlayerRequest): void
}

export const framePlayerChannel = methodContract<FramePlayerMethods>('tovi_sdkplayer_plugin')

/** A film that cannot be played is an error of the channel. */
export type FramePlayerEvent =
  | {
      readonly event: 'initialized'
      readonly duration: number
      readonly width: number
      readonly height: number
    }
  | { readonly event: 'completed' | 'bufferingStart' | 'bufferingEnd' }
  /** The buffered parts. */
  | {
      readonly event: 'bufferingUpdate'
      readonly values: readonly (readonly [start: number, end: number])[]
    }

export const framePlayerEventsPrefix = 'vela.io/videoPlayer/videoEvents'

/**
 * The events of one player. The app can listen only after the answer to "create", and on a busy phone
 * that takes a while: what happened until then must wait for it, or be told again when it listens.
 */
export const framePlayerEvents = (textureId: number) =>
  eventContract<FramePlayerEvent>(framePlayerEventsPrefix + textureId)
