import type { MouseEvent } from 'react'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { pauseVideoIfNeed } from '#app/pages/video_editor/editing/preview_control.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import {
  copyTrack,
  cutTrack,
  deleteTrack,
} from '#app/pages/video_editor/panels/clip/clip_actions.ts'
import { openPanel } from '#app/pages/video_editor/panels/panels.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { userRangeOf } from '#app/pages/video_editor/project/video_editor_time.ts'
import { getCurrentVideoTrack } from '#app/pages/video_editor/timeline/timeline_lookups.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Hundredths of a second that must be exceeded on both sides of a cut. */
const kShortestPart = 20

const hundredths = (seconds: number) => Math.round(seconds * 100)

export function cutCurrentClip(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditCut)
  pause()
  const project = videoEditorPageProjectWrapper()
  const clip = currentClip()
  if (!project || !clip) return
  const { start, end } = userRangeOf(clip, project)
  const { start: time } = videoEditorPageState().currentTime
  if (Math.min(hundredths(time - start), hundredths(end - time)) <= kShortestPart) {
    showQToast('片段时间太短，无法分割')
    return
  }
  cutTrack(assetIdOf(clip), (hundredths(time - start) / 100) * (clip.speed || 1))
}

/** The second of two quick taps would take a clip that the user has not chosen. */
export function deleteCurrentClip({ detail: taps }: MouseEvent): void {
  if (taps > 1) return
  pause()
  const clip = currentClip()
  if ((videoEditorPageProjectWrapper()?.trackAssets.length ?? 0) < 2) showQToast('不可删除')
  else if (clip) deleteTrack(assetIdOf(clip))
}

export function copyCurrentClip(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditCopy)
  pause()
  const clip = currentClip()
  if (clip) copyTrack(assetIdOf(clip))
}

export function openSpeed(): void {
  pause()
  openPanel(BottomDialogType.Speed)
}

export function sortClips(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditReorder)
  pause()
  openPanel(BottomDialogType.Sort)
}

const currentClip = () =>
  getCurrentVideoTrack(videoEditorPageProjectWrapper(), videoEditorPageState()).clip

const pause = () => unawaited(pauseVideoIfNeed(), 'pausing the preview')
