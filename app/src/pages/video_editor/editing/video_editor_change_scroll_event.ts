/** Asks the timeline of the editor to scroll. */
export class VideoEditorChangeScrollEvent {
  /** Pixels, to go forward or back by. */
  readonly delta: number
  /** Pixels from the start, to go to. */
  readonly offset: number
  /** The clip to go to. */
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
