/**
 * Synchronizes the timeline with the preview. Scrolling seeks in the preview; any other change of
 * the current time, such as playing, scrolls the timeline.
 */

import { eventBus } from '#app/events/event_bus_hub.ts'
import type { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { seekToTime, showMoment } from '#app/pages/video_editor/editing/preview_control.ts'
import { deselectPassedClip, dropLostSelection } from '#app/pages/video_editor/editing/selection.ts'
import {
  VideoEditorChangeScrollEvent,
  VideoEditorScrollType,
} from '#app/pages/video_editor/editing/video_editor_change_scroll_event.ts'
import { momentInClip } from '#app/pages/video_editor/project/playhead.ts'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  changeToSDKTimeRange,
  totalDurationInUserTime,
  userRangeOf,
} from '#app/pages/video_editor/project/video_editor_time.ts'
import {
  userTimeRange,
  type VideoEditorUserTimeRange,
} from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { currentWidthPreSecond } from '#app/pages/video_editor/timeline/timeline_geometry.ts'
import { store } from '#app/redux/store.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Returns the function that removes the listeners. */
export function connectTimeline(scroller: TimelineScroller): () => void {
  // The project and time of the last run. They are compared by identity, so a new object counts as
  // a change even if its content is equal.
  let project: VideoProjectWrapper | undefined
  let currentTime = userTimeRange(0, 0)
  let wasPlaying = false
  // True while `seek` passes on a time that came from the scroller; `followStore` must not scroll
  // to it again, which would stop a gliding timeline.
  let isSeeking = false
  // True while `followStore` moves the scroller. Its listeners run at once, and `seek` would take
  // the movement for a finger's.
  let isFollowing = false

  const followStore = () => {
    const { movingKey, currentVideoTimeUnit, isPlaying } = videoEditorPageState()
    scroller.isLocked = movingKey !== undefined
    scroller.setScale(currentWidthPreSecond(currentVideoTimeUnit))
    const [projectBefore, timeBefore] = [project, currentTime]
    project = videoEditorPageProjectWrapper()
    currentTime = videoEditorPageState().currentTime
    const isNewProject = project !== projectBefore
    const isNewTime = currentTime !== timeBefore
    // While playing, the timeline runs on by itself between pictures. When it stops, it must
    // return to the current time even if that has not changed.
    const hasStopped = wasPlaying && !isPlaying
    wasPlaying = isPlaying
    isFollowing = true
    // Comes before the jump, which is limited to the length: in a project extended from 5 to 8 s,
    // a jump to 7 would otherwise end at 5.
    if (isNewProject) scroller.setLength(project ? totalDurationInUserTime(project).duration : 0)
    if ((isNewTime || hasStopped) && !isSeeking) {
      if (isPlaying) scroller.playOn(currentTime.start)
      else scroller.jumpTo(currentTime.start)
    }
    isFollowing = false
    // The remembered project and time are already up to date here. Should a call below change the
    // store, the nested run does not take this edit for a new one.
    if (isNewProject) {
      // An edit can leave the user time as it is and still shift the engine's, so both are
      // converted, each with its own project.
      const isElsewhere = engineTime(currentTime, project) !== engineTime(timeBefore, projectBefore)
      // After the edit, the engine may show another picture at its old time.
      if (isElsewhere && projectBefore && !isPlaying) showMoment(currentTime)
      dropLostSelection()
    }
    if (isNewProject || isNewTime) deselectPassedClip()
  }
  const seek = () => {
    // During playback the preview leads and the timeline only follows.
    if (isFollowing || videoEditorPageState().isPlaying) return
    // This time is limited to the project. Pulling the timeline further beyond an end gives the
    // same time again and does not seek.
    const time = userTimeRange(scroller.time, 0)
    if (time.start === currentTime.start) return
    isSeeking = true
    seekToTime(time)
    isSeeking = false
  }

  // The scroller takes over length, scale and time from the store before `seek` starts to listen.
  followStore()
  const unsubscribe = store.subscribe(followStore)
  const unlisten = scroller.listen(seek)
  const events = eventBus
    .on(VideoEditorChangeScrollEvent)
    .subscribe((event) => handleScrollEvent(event, scroller))
  return () => {
    unsubscribe()
    unlisten()
    events.unsubscribe()
  }
}

const engineTime = (time: VideoEditorUserTimeRange, project: VideoProjectWrapper | undefined) =>
  project && changeToSDKTimeRange(time, project).start

function handleScrollEvent(
  { type, delta, offset, trackIndex }: VideoEditorChangeScrollEvent,
  scroller: TimelineScroller,
): void {
  // Events give distances in pixels: at 45 pixels per second, a delta of 90 is 2 s. The time may
  // lie beyond an end, but `jumpTo` limits the result.
  const { time, scale } = scroller.view
  const { currentTime } = videoEditorPageState()
  const { index } = getCurrentTrackAndIndex(videoEditorPageProjectWrapper(), currentTime)
  switch (type) {
    case VideoEditorScrollType.previousClip:
      seekToClip(index - 1)
      break
    case VideoEditorScrollType.nextClip:
      seekToClip(index + 1)
      break
    case VideoEditorScrollType.forward:
      scroller.jumpTo(time + delta / scale)
      break
    case VideoEditorScrollType.back:
      scroller.jumpTo(time - delta / scale)
      break
    case VideoEditorScrollType.toOffset:
      scroller.jumpTo(offset / scale)
      break
    case VideoEditorScrollType.toClip:
      seekToClip(trackIndex)
      break
  }
}

/**
 * An index without a clip does nothing, so going back from the first clip or on from the last has
 * no effect. The timeline is not moved here; it follows when the current time changes.
 */
export function seekToClip(index: number): void {
  const project = videoEditorPageProjectWrapper()
  const clip = project?.trackAssets[index]
  if (project && clip) seekToTime(momentInClip(project, index, userRangeOf(clip, project)))
}
