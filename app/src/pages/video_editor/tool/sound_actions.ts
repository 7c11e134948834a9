/**
 * What the user sets in the panels of sound and speed. The screen has the choice at once, the
 * project when the edit has had its turn.
 */

import { editProject } from '#app/pages/video_editor/tool/edit_project.ts'
import { changeSpeed } from '#app/pages/video_editor/utils/edits/change_speed.ts'
import {
  setAudioVolume,
  setMusicVolume,
  setVideoChange,
  setVideoEnableNoise,
} from '#app/pages/video_editor/utils/video_editor_audio_utils.ts'
import * as PageActions from '#app/redux/actions_video_editor_page.ts'
import type {
  AudioChangerBean,
  AudioVoiceSpeedBean,
  AudioVolumeBean,
  VideoNoiseBean,
  VideoVolumeBean,
  VoiceModeBean,
} from '#app/redux/state/editor_choices.ts'
import { VideoEditorActionType } from '#app/redux/state/video_editor_state.ts'
import { changed } from '#proto/changed.ts'

/**
 * The edit works on the project it is handed, not on one read when the user made the choice, so
 * edits that ran before it are kept.
 */
export function updateVolumeValue(choice: VideoVolumeBean): void {
  PageActions.updateCurrentVolumeValue(choice)
  editProject((project) => setAudioVolume(project, choice))
}

/**
 * Same two steps as for the volume: the page state first, then the project.
 */
export function updateVideoNoise(choice: VideoNoiseBean): void {
  PageActions.updateCurrentVideoNoise(choice)
  editProject((project) => setVideoEnableNoise(project, choice))
}

/**
 * The page state is updated with the whole choice, and the same object goes into the edit, so both
 * hold the same values.
 */
export function updateAudioChange(choice: AudioChangerBean): void {
  PageActions.updateCurrentAudioChangerId(choice)
  editProject((project) => setVideoChange(project, choice))
}

/**
 * Shares its edit, `setMusicVolume`, with `updateEffectVolume`; the two differ only in the value
 * of the page state that they set.
 */
export function updateMusicVolume(choice: AudioVolumeBean): void {
  PageActions.updateCurrentMusicVolume(choice)
  editProject((project) => setMusicVolume(project, choice))
}

/** Of a sound effect or a recording. */
export function updateEffectVolume(choice: AudioVolumeBean): void {
  PageActions.updateCurrentEffectVolume(choice)
  editProject((project) => setMusicVolume(project, choice))
}

/**
 * Changes the one clip or element that `choice.assetId` names. The edit is marked as a change of
 * speed for undo, and `visit` is passed on as it came, undefined where the caller gives none.
 */
export function updateVolumeSpeed(choice: AudioVoiceSpeedBean, visit?: symbol): void {
  PageActions.updateCurrentVolumeSpeed(choice)
  editProject((project) => changeSpeed(project, choice.assetId, choice.volumeSpeed), {
    undoType: VideoEditorActionType.speed,
    visit,
  })
}

/** Whether the pitch follows the speed, for all clips. */
export function updateVideoPitchOn(isPitchShifts: boolean): void {
  PageActions.updateCurrentVideoPitchOn(isPitchShifts)
  // Sets one field of the project itself; no clip is touched.
  editProject((project) => changed(project, { isPitchShifts }))
}

/**
 * Speed and pitch go into a single edit: `changeSpeed` runs first, with 'all' in place of an id,
 * and the pitch is set on its result. As two edits they would take separate turns, with a state
 * between them that has the new speed and the old pitch.
 */
export function updateVoiceModeToAll(choice: VoiceModeBean, visit?: symbol): void {
  PageActions.updateVoiceModeToAll(choice)
  editProject(
    (project) =>
      changed(changeSpeed(project, 'all', choice.volumeSpeed), { isPitchShifts: choice.isPitchOn }),
    { undoType: VideoEditorActionType.speed, visit },
  )
}
