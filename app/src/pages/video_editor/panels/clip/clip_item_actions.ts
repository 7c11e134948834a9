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

export function cutCurrentClip(): Promise<unknown> {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditCut)
  pauseHere()
  return cutTrack()
}

/** Ignores the second of two quick taps, which would delete the next clip. */
export async function deleteCurrentClip({ detail: taps }: MouseEvent): Promise<void> {
  if (taps > 1) return
  pauseHere()
  await deleteTrack()
}

export function copyCurrentClip(): Promise<unknown> {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditCopy)
  pauseHere()
  return copyTrack()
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
