import { clipRangeOf, displayRangeOf } from '#app/pages/video_editor/project/project_element.ts'
import type { DrawnPart } from '#app/pages/video_editor/timeline/drawn_part.ts'
import type { Place } from '#app/pages/video_editor/timeline/place.ts'
import { type PMVideoTrackAssetModel, PMVideoTrackAssetType } from '#proto/gen/saved_project_pb.js'

export interface Thumbnail {
  readonly index: number
  /**
   * In seconds of user time from the clip's start. If negative, the clip cuts the thumbnail off.
   */
  readonly start: number
  /** The time in the clip's file, in seconds. */
  readonly time: number
}

/**
 * The film strip of a clip, with one thumbnail for each time unit, as far as it lies in the drawn
 * part. While an edge is being dragged, it includes what that may uncover.
 */
export function thumbnailsOf(
  clip: PMVideoTrackAssetModel,
  { start, duration }: Place,
  { from, to, timeUnit }: DrawnPart,
  isDragged: boolean,
): Thumbnail[] {
  const end = start + duration
  const speed = clip.speed || 1
  const isPhoto = clip.type === PMVideoTrackAssetType.TYPE_IMAGE
  const { startTime, duration: used } = clipRangeOf(clip)
  // The part of the clip that the transition before it shows is not on the timeline.
  const inTransition = used - displayRangeOf(clip).duration
  /** Like `fileEnd`, in user time from the beginning of the file. */
  const clipStart = (startTime + inTransition) / speed
  const fileEnd = isPhoto ? Number.POSITIVE_INFINITY : (clip.base?.duration ?? 0) / speed
  const drawnFrom = clipStart - start + (isDragged ? from : Math.max(from, start))
  const drawnTo = clipStart - start + (isDragged ? to : Math.min(to, end))
  const first = Math.floor((isPhoto ? drawnFrom : Math.max(0, drawnFrom)) / timeUnit)
  const lastEnd = Math.min(drawnTo, isDragged ? fileEnd : drawnTo)
  // An epsilon for rounding errors in sums of times.
  const behindLast = Math.ceil(lastEnd / timeUnit - 1e-6)
  return Array.from({ length: Math.max(0, behindLast - first) }, (_, count) => {
    const index = first + count
    return {
      index,
      start: index * timeUnit - clipStart,
      time: Math.max(0, onGrid(index * timeUnit * speed, timeUnit * speed)),
    }
  })
}

/** Quantized to powers of two, so that neighbouring zooms share their thumbnails. */
function onGrid(time: number, step: number): number {
  const grid = 2 ** Math.floor(Math.log2(step))
  return Math.round(time / grid) * grid
}
