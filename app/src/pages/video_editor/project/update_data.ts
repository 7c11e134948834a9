/**
 * Updates all that depends on the clips of a project: its duration, and the places of the elements.
 */

import {
  clipRangeOf,
  displayRangeOf,
  type ProjectElement,
  withClipRange,
  withDisplayRange,
} from '#app/pages/video_editor/project/project_element.ts'
import { checkDurationAvailable } from '#app/pages/video_editor/project/shortest_piece.ts'
import { updateTransition } from '#app/pages/video_editor/project/transition_rules.ts'
import * as VideoEditorTimeTool from '#app/pages/video_editor/project/video_editor_time.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { changed } from '#proto/changed.ts'
import type { PMVideoTrackAssetModel, VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { getTransitionDuration } from '#proto/transition_overlap.ts'

/**
 * Must end every edit that changes the clips, their order, lengths, speeds or transitions, or the
 * places of other elements. What only changes how something looks or sounds, such as a filter or a
 * volume, does without. Sounds, subtitles and effects keep their length in user time.
 */
export function updateData(project: VideoProjectWrapper): VideoProjectWrapper {
  const placed = updateTrackData(project)
  return endWithProject(shortenOverlaps(keepUserDurations(placed)))
}

/**
 * After a change of speed, subtitles and effects stay on the same pictures; sounds keep their
 * length.
 */
export function updateDataAfterSpeed(project: VideoProjectWrapper): VideoProjectWrapper {
  const keepPictures = <Element extends ProjectElement>(element: Element) =>
    withLengthShown(element, project)
  return updateData(
    changed(project, {
      subtitleAssets: project.subtitleAssets.map(keepPictures),
      videoEffects: project.videoEffects.map(keepPictures),
    }),
  )
}

function updateTrackData(project: VideoProjectWrapper): VideoProjectWrapper {
  let resDuration = 0
  let previous: PMVideoTrackAssetModel | undefined
  const trackAssets = updateTransition(project.trackAssets).map((clip) => {
    const startTime = resDuration
    const duration = clipRangeOf(clip).duration - getTransitionDuration(previous?.transitionParam)
    resDuration += duration
    previous = clip
    return withDisplayRange(clip, { startTime, duration })
  })
  const placed = changed(project, { trackAssets, resDuration })
  return changed(placed, { duration: VideoEditorTimeTool.totalDurationInUserTime(placed).duration })
}

function keepUserDurations(project: VideoProjectWrapper): VideoProjectWrapper {
  const keep = <Element extends ProjectElement>(element: Element): Element => {
    const { start, duration } = userRange(element, project)
    const kept = clipRangeOf(element).duration
    return Math.abs(duration - kept) < 0.0001
      ? element
      : withDisplayRange(element, engineTimes(start, kept, project))
  }
  return changed(project, {
    audioAssets: project.audioAssets.map(keep),
    subtitleAssets: project.subtitleAssets.map(keep),
    videoEffects: project.videoEffects.map(keep),
  })
}

/**
 * Shortens elements that overlap the next of their kind. Sound effects and recordings may overlap.
 */
function shortenOverlaps(project: VideoProjectWrapper): VideoProjectWrapper {
  const music = project.audioAssets.filter(({ type }) => type === 1)
  const shortened = endBeforeNext(music, project)
  return changed(project, {
    audioAssets: project.audioAssets.map((sound) => shortened[music.indexOf(sound)] ?? sound),
    subtitleAssets: endBeforeNext(project.subtitleAssets, project),
    videoEffects: endBeforeNext(project.videoEffects, project),
  })
}

function endBeforeNext<Element extends ProjectElement>(
  elements: readonly Element[],
  project: VideoProjectWrapper,
): Element[] {
  const inOrder = elements.toSorted(
    (a, b) => displayRangeOf(a).startTime - displayRangeOf(b).startTime,
  )
  return elements.map((element) => {
    const next = inOrder[inOrder.indexOf(element) + 1]
    if (!next) return element
    const surplus = engineRange(element).end - engineRange(next).start
    if (surplus <= 0) return element
    const duration = displayRangeOf(element).duration - surplus
    return withLengthShown(withDisplayRange(element, { duration }), project)
  })
}

/** Shortens elements that exceed the last clip, or removes them if too little would be left. */
function endWithProject(project: VideoProjectWrapper): VideoProjectWrapper {
  const { end } = VideoEditorTimeTool.totalDurationInUserTime(project)
  const cut = <Element extends ProjectElement>(element: Element): Element[] => {
    const { start } = userRange(element, project)
    const room = end - start
    const { duration } = clipRangeOf(element)
    if (!checkDurationAvailable(room, duration)) return []
    if (duration <= room) return [element]
    const place = engineTimes(start, room, project)
    const shortened = withDisplayRange(element, { duration: place.duration })
    return [withClipRange(shortened, { duration: room })]
  }
  return changed(project, {
    audioAssets: project.audioAssets.flatMap(cut),
    subtitleAssets: project.subtitleAssets.flatMap(cut),
    videoEffects: project.videoEffects.flatMap(cut),
  })
}

const engineRange = (element: ProjectElement) =>
  VideoEditorTimeTool.displayRangeInSDKTime(displayRangeOf(element))

const userRange = (element: ProjectElement, project: VideoProjectWrapper) =>
  VideoEditorTimeTool.displayRangeInUserTime(displayRangeOf(element), project)

function engineTimes(userStart: number, userDuration: number, project: VideoProjectWrapper) {
  const range = userTimeRange(userStart, userDuration)
  const { start, duration } = VideoEditorTimeTool.changeToSDKTimeRange(range, project)
  return { startTime: start, duration }
}

/** Sets the element's own length to its present length on the timeline. */
const withLengthShown = <Element extends ProjectElement>(
  element: Element,
  project: VideoProjectWrapper,
): Element => withClipRange(element, { duration: userRange(element, project).duration })
