/** The actions of the transition panel. Positions are counted as in `placeTransition`. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { succeeds } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { videoEditorPageProjectWrapper } from '#app/pages/video_editor/editing/editor_store.ts'
import { playSegment } from '#app/pages/video_editor/editing/play_segment.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { touchPlayhead } from '#app/pages/video_editor/editing/touch_playhead.ts'
import {
  placeTransition,
  TransitionUtilsResult,
} from '#app/pages/video_editor/project/edits/place_transition.ts'
import { displayRangeOf } from '#app/pages/video_editor/project/project_element.ts'
import * as VideoEditorTimeTool from '#app/pages/video_editor/project/video_editor_time.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import type { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

const refusals = {
  [TransitionUtilsResult.Allowed]: undefined,
  [TransitionUtilsResult.HeaderTailer]: '片头/片尾无法使用此转场',
  [TransitionUtilsResult.Duration]: '片段太短无法添加转场效果',
}

/**
 * Places a transition, and plays it unless the user has moved the playhead meanwhile. Resolves with
 * false if it does not fit; the user has then been told why.
 */
export async function addTransition(
  type: VideoTransitionType,
  position: number,
  visit?: symbol,
): Promise<boolean> {
  const isUntouched = touchPlayhead()
  let refusal: string | undefined
  const edit = changeProject(
    (before) => {
      const { project, result } = placeTransition(before, position, type)
      refusal = refusals[result]
      return project
    },
    { name: 'addTransition', undoType: VideoEditorActionType.transition, visit },
  )
  if (!(await succeeds(edit))) return false
  if (refusal) {
    showQToast(refusal)
    return false
  }
  const project = videoEditorPageProjectWrapper()
  if (project && isUntouched()) {
    unawaited(previewTransition(project, position), 'previewing a transition')
  }
  return true
}

/**
 * Applies the transition wherever it fits. The user is told if clips are too short, but not that
 * the ends of the project cannot have transitions between two clips.
 */
export async function applyTransitionToAll(
  type: VideoTransitionType,
  visit?: symbol,
): Promise<void> {
  let isTooShort = false
  const edit = changeProject(
    (before) => {
      let project = before
      for (let position = 0; position <= before.trackAssets.length; position++) {
        const placed = placeTransition(project, position, type)
        if (placed.result === TransitionUtilsResult.Duration) isTooShort = true
        project = placed.project
      }
      return project
    },
    { name: 'applyTransitionToAll', undoType: VideoEditorActionType.transition, visit },
  )
  await succeeds(edit)
  if (isTooShort) showQToast(refusals[TransitionUtilsResult.Duration])
}

/** Plays a second before and after the transition. */
async function previewTransition(project: VideoProjectWrapper, position: number): Promise<void> {
  const next = project.trackAssets[Math.min(position, project.trackAssets.length - 1)]
  if (!next) return
  const { start } = VideoEditorTimeTool.displayRangeInUserTime(displayRangeOf(next), project)
  const range = position === 0 ? userTimeRange(0, 1) : userTimeRange(Math.max(0, start - 1), 2)
  await playSegment(project, VideoEditorTimeTool.changeToSDKTimeRange(range, project))
}
