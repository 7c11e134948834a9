/**
 * The functions of the editor that are being written, by the file that each will stand in. Whoever
 * lands a file takes its entry out; the last one takes this file with it.
 *
 * A project is never changed in place: functions take the old one and return the new one, which
 * shares with it whatever has not changed (`changed` in #proto/changed.ts).
 */

import type { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import type {
  VideoEditorSDKTimeRange,
  VideoEditorUserTimeRange,
} from '#app/model/video_editor_time_range.ts'
import type { TransitionUtilsResult } from '#app/pages/video_editor/utils/edits/place_transition.ts'
import type {
  AudioChangerBean,
  AudioVoiceSpeedBean,
  AudioVolumeBean,
  VideoNoiseBean,
  VideoVolumeBean,
  VoiceModeBean,
} from '#app/redux/state/editor_choices.ts'
import type { VideoEditorActionType } from '#app/redux/state/video_editor_state.ts'
import type { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import type { Media } from '#proto/gen/media_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

type Project = VideoProjectWrapper
export type ProjectChange = (project: Project) => Project | Promise<Project>

/** tool/edit_queue.ts */
export interface EditQueue {
  /**
   * Changes the open project when its turn comes, rebuilds the engine's view of it, sends it to the
   * engine and stores it. Rejects when that fails; the project then stays as it was. The same
   * project returned means that there is nothing to do. Changes that wait in a row are sent as one,
   * so that a slider may call this with every move.
   */
  changeProject(
    change: ProjectChange,
    options?: { undoType?: VideoEditorActionType; isPreviewed?: boolean },
  ): Promise<void>
  /** The same for panels, which have nothing to wait for: tells the user of a failure. */
  editProject: (...args: Parameters<EditQueue['changeProject']>) => void
  /**
   * Other work that must find all edits done, and lets none begin before its end: undoing, saving,
   * exporting. It must not wait for `changeProject`.
   */
  runEdit<Result>(work: () => Promise<Result>): Promise<Result>
  /** For work that has its turn: rebuilds, sends and stores this project. */
  syncThenStore(project: Project): Promise<void>
}

/** tool/edit_actions.ts: what panels call, by the asset id of the clip or sound. */
export interface EditActions {
  /** `offset` in engine seconds from the start of the clip. */
  cutTrack(clipId: bigint, offset: number): void
  copyTrack(clipId: bigint): void
  deleteTrack(clipId: bigint): void
  addTrackAssets(pickedMedia: readonly Media[], afterClipId: bigint | undefined): void
  updateVolumeValue(choice: VideoVolumeBean): void
  updateVideoNoise(choice: VideoNoiseBean): void
  updateAudioChange(choice: AudioChangerBean): void
  /** Of music, sound effects and recordings. */
  updateAudioVolume(choice: AudioVolumeBean): void
  updateVolumeSpeed(choice: AudioVoiceSpeedBean): void
  updateVideoPitchOn(isPitchOn: boolean): void
  updateVoiceModeToAll(choice: VoiceModeBean): void
}

/** tool/transition_actions.ts */
export interface TransitionActions {
  /** Tells the user why a transition does not fit there. */
  addTransition(type: VideoTransitionType, position: number): Promise<TransitionUtilsResult>
  applyTransitionToAll(type: VideoTransitionType): Promise<void>
  /** Lets the changes since `before` be taken back as one; for panels that close. */
  saveActionIfChanged(before: Project): void
}

/** tool/play_segment.ts */
export interface SegmentPlay {
  playSegment(range: VideoEditorSDKTimeRange): void
}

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
  rollBackAction(): Promise<void>
  createCover(seconds: number, stickerPicture: Uint8Array | undefined): Promise<void>
  copySource(sourcePath: string, fileName: string, projectId: bigint): Promise<string>
  gotoCommonPickPage(): void
}
