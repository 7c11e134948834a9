/** The actions of the panels for sound and speed. */

import { editProject } from '#app/pages/video_editor/editing/edit_project.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import type {
  AudioChangerBean,
  AudioVoiceSpeedBean,
  AudioVolumeBean,
  VideoNoiseBean,
  VideoVolumeBean,
  VoiceModeBean,
} from '#app/pages/video_editor/project/editor_choices.ts'
import { changeSpeed } from '#app/pages/video_editor/project/edits/change_speed.ts'
import {
  setAudioVolume,
  setMusicVolume,
  setVideoChange,
  setVideoEnableNoise,
} from '#app/pages/video_editor/project/video_editor_audio_utils.ts'
import { changed } from '#proto/changed.ts'

/**
 * Turns choices made in the panels into edits of the open project. Each function passes
 * editProject a callback that takes the current project and returns the changed one, so nothing
 * here reads or keeps project state itself. The optional visit is handed through untouched. The
 * two functions that change the speed also set an undo type and a separate name for reporting,
 * which the others leave to the defaults of editProject.
 */
export function updateVolumeValue(choice: VideoVolumeBean, visit?: symbol): void {
  editProject((project) => setAudioVolume(project, choice), {
    name: '_updateVideoVolumeValue',
    visit,
  })
}

export function updateVideoNoise(choice: VideoNoiseBean, visit?: symbol): void {
  editProject((project) => setVideoEnableNoise(project, choice), {
    name: '_updateVideoNoise',
    visit,
  })
}

export function updateAudioChange(choice: AudioChangerBean, visit?: symbol): void {
  editProject((project) => setVideoChange(project, choice), { name: '_setVideoChange', visit })
}

/** Sets the volume of music, a sound effect or a recording. */
export function updateMusicVolume(choice: AudioVolumeBean, visit?: symbol): void {
  editProject((project) => setMusicVolume(project, choice), { name: '_updateMusicVolume', visit })
}

/**
 * Changes the speed of the one asset with the given id and leaves the pitch setting alone;
 * updateVoiceModeToAll is the variant that sets both.
 */
export function updateVolumeSpeed(choice: AudioVoiceSpeedBean, visit?: symbol): void {
  editProject((project) => changeSpeed(project, choice.assetId, choice.volumeSpeed), {
    name: '_setAudioSpeed',
    reportedAs: 'changeSpeedAction',
    undoType: VideoEditorActionType.speed,
    visit,
  })
}

/** Sets for all clips whether the pitch follows the speed. */
export function updateVideoPitchOn(isPitchShifts: boolean, visit?: symbol): void {
  // Replaces just the flag of the project. Speeds stay as they are, so no undo type for speed is
  // given.
  editProject((project) => changed(project, { isPitchShifts }), { name: '_setTonePitchOn', visit })
}

/**
 * Sets speed and pitch in a single edit. The flag is put on the result of changeSpeed, not on the
 * incoming project, because otherwise the new speeds would be lost.
 */
export function updateVoiceModeToAll(choice: VoiceModeBean, visit?: symbol): void {
  editProject(
    (project) =>
      changed(changeSpeed(project, 'all', choice.volumeSpeed), { isPitchShifts: choice.isPitchOn }),
    {
      name: '_updateVoiceModeToAll',
      reportedAs: 'changeSpeedAction',
      undoType: VideoEditorActionType.speed,
      visit,
    },
  )
}
