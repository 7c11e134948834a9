/** Asks the timeline of the editor to scroll. */
export class VideoEditorChangeScrollEvent {
  /** The distance to scroll, in pixels. */
  readonly delta: number
  /** The position to scroll to, in pixels from the start. */
  readonly offset: number
  /** The index of the clip to scroll to. */
  readonly trackIndex: number

  constructor(
    readonly type: VideoEditorScrollType,
    { delta = 0, offset = 0, trackIndex = 0 } = {},
  ) {
    this.delta = delta
    this.offset = offset
    this.trackIndex = trackIndex
  }
}

export enum VideoEditorScrollType {
  previousClip = 0,
  nextClip = 1,
  forward = 2,
  back = 3,
  toOffset = 4,
  toClip = 5,
}
