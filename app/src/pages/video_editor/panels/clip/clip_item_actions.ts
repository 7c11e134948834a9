/** What the buttons for clips do: to the picture that the user has seen when tapping. */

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

/** The second of two quick taps would take a clip that the user has not chosen. */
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
