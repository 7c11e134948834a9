/** Moves and stretches sounds, subtitles and effects. Times are in seconds of user time. */

import {
  type ProjectElement,
  withClipRange,
  withDisplayRange,
} from '#app/pages/video_editor/project/project_element.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import {
  changeToSDKTimeRange,
  userRangeOf,
} from '#app/pages/video_editor/project/video_editor_time.ts'
import {
  userTimeRange,
  type VideoEditorUserTimeRange,
} from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Moves the start of the element, which keeps its duration. */
export const moveElement = (
  project: VideoProjectWrapper,
  elementId: bigint,
  seconds: number,
): VideoProjectWrapper =>
  placeElement(project, elementId, ({ start, duration }) =>
    userTimeRange(start + seconds, duration),
  )

/** Moves the end of the element. */
export const stretchElement = (
  project: VideoProjectWrapper,
  elementId: bigint,
  seconds: number,
): VideoProjectWrapper =>
  placeElement(project, elementId, ({ start, duration }) =>
    userTimeRange(start, duration + seconds),
  )

/**
 * Finds the element by id in whichever list holds it, applies `change` to its range and stores the
 * result. An unknown id leaves the elements as they are, but updateData still runs.
 */
function placeElement(
  project: VideoProjectWrapper,
  elementId: bigint,
  change: (range: VideoEditorUserTimeRange) => VideoEditorUserTimeRange,
): VideoProjectWrapper {
  const place = <Element extends ProjectElement>(element: Element): Element => {
    if (element.base?.assetId !== elementId) return element
    // The change happens in user time because the callers' seconds are user seconds: over a clip
    // at double speed, a move by 1 s is 2 engine seconds.
    const range = change(userRangeOf(element, project))
    const { start, duration } = changeToSDKTimeRange(range, project)
    // The range on the timeline is stored in engine time.
    const moved = withDisplayRange(element, { startTime: start, duration })
    // The length of the content is stored in user time. Both ranges must be written together, or
    // the element would have two different lengths.
    return withClipRange(moved, { duration: range.duration })
  }
  return updateData(
    changed(project, {
      audioAssets: project.audioAssets.map(place),
      subtitleAssets: project.subtitleAssets.map(place),
      videoEffects: project.videoEffects.map(place),
    }),
  )
}
