/** The actions of the buttons for clips. They apply to the frame that was visible at the tap. */

import type { MouseEvent } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { openPanel } from '#app/pages/video_editor/editing/panels.ts'
import { pauseHere } from '#app/pages/video_editor/editing/preview_control.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import {
  copyTrack,
  cutTrack,
  deleteTrack,
} from '#app/pages/video_editor/panels/clip/clip_actions.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export function cutCurrentClip(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditCut)
  pauseHere()
  unawaited(cutTrack(), 'cutting a clip')
}

/** Ignores the second of two quick taps, which would delete the next clip. */
export function deleteCurrentClip({ detail: taps }: MouseEvent): void {
  if (taps > 1) return
  pauseHere()
  unawaited(deleteTrack(), 'deleting a clip')
}

export function copyCurrentClip(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditCopy)
  pauseHere()
  unawaited(copyTrack(), 'copying a clip')
}

export function openSpeed(): void {
  pauseHere()
  openPanel(BottomDialogType.Speed)
}

export function sortClips(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditReorder)
  pauseHere()
  openPanel(BottomDialogType.Sort)
}
