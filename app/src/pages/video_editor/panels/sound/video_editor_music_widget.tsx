/*
 * Edits three properties of a clip's own sound: volume, noise reduction and voice. Each has a
 * `useChoice` that shows the user's value until the project has caught up, and a setter that sends
 * the edit for this clip or for all. The controls call the setter first and the choice second,
 * because the choice waits for the edits that are queued when it is called. Logging and applying
 * to all use the shown values, so they include choices that the project does not have yet.
 */
import { useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { closePanel } from '#app/pages/video_editor/editing/panels.ts'
import { pauseHere } from '#app/pages/video_editor/editing/preview_control.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { ApplyToAllButton } from '#app/pages/video_editor/panel_parts/apply_to_all_button.tsx'
import { CommonBottomActionDialog } from '#app/pages/video_editor/panel_parts/bottom_action_dialog_widget.tsx'
import { CustomSwitch } from '#app/pages/video_editor/panel_parts/custom_switch.tsx'
import { useChoice } from '#app/pages/video_editor/panel_parts/use_choice.ts'
import {
  updateAudioChange,
  updateVideoNoise,
  updateVolumeValue,
} from '#app/pages/video_editor/panels/sound/sound_actions.ts'
import styles from '#app/pages/video_editor/panels/sound/video_editor_music_widget.module.css'
import { VoiceStrip } from '#app/pages/video_editor/panels/sound/voice_strip.tsx'
import { VolumeRow } from '#app/pages/video_editor/panels/sound/volume_row.tsx'
import { changerName } from '#app/pages/video_editor/panels/sound/whine.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { getCurrentVideoTrack } from '#app/pages/video_editor/project/timeline_lookups.ts'
import type { PMVideoTrackAssetModel } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** The panel for the own sound of the clip under the playhead. */
export default function VideoEditorMusicWidget() {
  const clip = useEditorView(
    'VideoEditorMusicWidget',
    ({ videoState, videoPageState }) =>
      getCurrentVideoTrack(videoState.projectWrapper, videoPageState).clip,
  )
  // The key gives another clip a fresh component, so that choices and the visit of the previous
  // clip are not carried over. Without a clip nothing is rendered.
  return clip && <ClipSound key={String(assetIdOf(clip))} clip={clip} />
}

function ClipSound({ clip }: { readonly clip: PMVideoTrackAssetModel }) {
  // A clip without a filter model counts as one with no noise reduction and with voice 0.
  const { enableDenoise = false, audioChangeType = 0n } = clip.audiofilterModel ?? {}
  const [volume, chooseVolume] = useChoice(clip.volume)
  const [enable, chooseNoise] = useChoice(enableDenoise)
  // The project stores the voice as a bigint, while the list of voices is searched with `===` for
  // numbers. Without the conversion, `0n === 0` would be false and no voice would ever match.
  const [changerId, chooseVoice] = useChoice(Number(audioChangeType))

  // Shared by the three setters below, so the edits made while this clip is shown carry the same
  // symbol.
  const [visit] = useState(() => Symbol('a visit to the sound of a clip'))
  // The parameter hides the shown `volume`: the slider passes its new value, which the state does
  // not have yet, and applying to all passes the shown one.
  const setVolume = (isAll: boolean, volume: number) =>
    updateVolumeValue({ assetId: assetIdOf(clip), isAll, volume }, visit)
  const setNoise = (isAll: boolean, enable: boolean) =>
    updateVideoNoise({ assetId: assetIdOf(clip), isAll, enable }, visit)
  const setVoice = (isAll: boolean, changerId: number) =>
    updateAudioChange({ assetId: assetIdOf(clip), isAll, changerId }, visit)

  // Reports all three values with either event. An untouched voice is logged as a space, because
  // `changerName(0)` returns `' '`.
  const log = (event: string) =>
    Logger.addClickEventLog(event, {
      volume,
      is_reduction: enable,
      change_volume: changerName(changerId),
    })
  return (
    <CommonBottomActionDialog
      height={203}
      addBottomInset
      title="原声"
      leading={
        <ApplyToAllButton
          onTap={() => {
            log(LogConstant.kActionClickVideoEditApplyToAll)
            // Three separate edits, one for each property, all with `isAll` set. They send the
            // shown values even if the user has changed nothing.
            setVoice(true, changerId)
            setNoise(true, enable)
            setVolume(true, volume)
          }}
        />
      }
      onConfirm={() => {
        log(LogConstant.kActionClickVideoEditMusicSure)
        closePanel(BottomDialogType.Music)
      }}
    >
      <div className={styles.content}>
        <VolumeRow
          volume={volume}
          onVolume={(next) => {
            pauseHere()
            // Changes this clip alone; other clips follow only through the button for all.
            setVolume(false, next)
            unawaited(chooseVolume(next), 'changing a volume')
          }}
        />
        <div className={styles.noise}>
          原声降噪
          <CustomSwitch
            label="原声降噪"
            value={enable}
            onChanged={(next) => {
              Logger.addClickEventLog(LogConstant.kActionClickVideoEditMusicRe)
              setNoise(false, next)
              unawaited(chooseNoise(next), 'changing the noise reduction')
            }}
          />
        </div>
        <VoiceStrip
          changerId={changerId}
          onChoose={(next) => {
            setVoice(false, next)
            unawaited(chooseVoice(next), 'changing a voice')
          }}
        />
      </div>
    </CommonBottomActionDialog>
  )
}
