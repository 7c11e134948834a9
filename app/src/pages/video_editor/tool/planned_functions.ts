/**
 * The functions of the editor that are being written, by the file that each will stand in. Whoever
 * lands a file takes its entry out; the last one takes this file with it.
 */

import type { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import type { VideoEditorUserTimeRange } from '#app/model/video_editor_time_range.ts'

/** tool/preview_control.ts */
export interface PreviewControl {
  updatePreview(isInit: boolean, scaleType: PhotoGenerateScaleType): Promise<void>
  playOrPauseVideo(play: boolean): void
  pauseVideoIfNeed(): Promise<void>
  seekToTime(time: VideoEditorUserTimeRange): void
  doReleasePreview(): void
}

/** tool/leave_editor.ts, tool/export_gate.ts, tool/undo.ts, tool/cover.ts */
export interface EditorDoors {
  exitPreview(fromCloseButton: boolean): Promise<boolean>
  tryExport(): Promise<void>
  /** Through `changeOpenProject` and `restoreClips`. */
  rollBackAction(): Promise<void>
  createCover(seconds: number, stickerPicture: Uint8Array | undefined): Promise<void>
  copySource(sourcePath: string, fileName: string, projectId: bigint): Promise<string>
  gotoCommonPickPage(): void
}
