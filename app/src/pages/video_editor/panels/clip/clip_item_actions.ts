/** What the buttons for clips do: to the picture at which the preview has come to a halt. */

import type { MouseEvent } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { openPanel } from '#app/pages/video_editor/editing/panels.ts'
import { pauseVideoIfNeed } from '#app/pages/video_editor/editing/preview_control.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import {
  copyTrack,
  cutTrack,
  deleteTrack,
} from '#app/pages/video_editor/panels/clip/clip_actions.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export function cutCurrentClip(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditCut)
  unawaited(pauseVideoIfNeed().then(cutTrack), 'cutting a clip')
}

/** The second of two quick taps would take a clip that the user has not chosen. */
export function deleteCurrentClip({ detail: taps }: MouseEvent): void {
  if (taps > 1) return
  unawaited(pauseVideoIfNeed().then(deleteTrack), 'deleting a clip')
}

export function copyCurrentClip(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditCopy)
  unawaited(pauseVideoIfNeed().then(copyTrack), 'copying a clip')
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

const pause = () => unawaited(pauseVideoIfNeed(), 'pausing the preview')
