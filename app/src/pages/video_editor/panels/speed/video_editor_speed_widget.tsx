/*
 * Sets the speed of one clip, and a pitch switch that belongs to the whole project. Dragging the
 * slider only pauses the preview; letting go maps the position to a speed, limits it by the clip's
 * length, sends the edit, waits until it is done and then plays the clip. `useChoice` shows the
 * wanted speed and pitch in the meantime. Confirming pauses again and closes, as the edits have
 * been asked for before.
 */
import { useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { closePanel } from '#app/pages/video_editor/editing/panels.ts'
import { playSegment } from '#app/pages/video_editor/editing/play_segment.ts'
import { pauseHere } from '#app/pages/video_editor/editing/preview_control.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { touchPlayhead } from '#app/pages/video_editor/editing/touch_playhead.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { ApplyToAllButton } from '#app/pages/video_editor/panel_parts/apply_to_all_button.tsx'
import { CommonBottomActionDialog } from '#app/pages/video_editor/panel_parts/bottom_action_dialog_widget.tsx'
import { useChoice } from '#app/pages/video_editor/panel_parts/use_choice.ts'
import {
  updateVideoPitchOn,
  updateVoiceModeToAll,
  updateVolumeSpeed,
} from '#app/pages/video_editor/panels/sound/sound_actions.ts'
import { highestSpeed, placeOf, speedAt } from '#app/pages/video_editor/panels/speed/clip_speed.ts'
import styles from '#app/pages/video_editor/panels/speed/video_editor_speed_widget.module.css'
import {
  assetIdOf,
  displayRangeOf,
  findById,
} from '#app/pages/video_editor/project/project_element.ts'
import { getCurrentVideoTrack } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { displayRangeInSDKTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { SeekBar } from '#app/widgets/seekbar/seekbar.tsx'
import type { PMVideoTrackAssetModel } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** The panel for the speed of the clip under the playhead, and for its effect on the pitch. */
export default function VideoEditorSpeedWidget() {
  // The pitch setting is read from the project, not from the clip, and is false while there is no
  // project.
  const { clip, isPitchShifts } = useEditorView(
    'VideoEditorSpeedWidget',
    ({ videoState: { projectWrapper: project }, videoPageState }) => ({
      clip: getCurrentVideoTrack(project, videoPageState).clip,
      isPitchShifts: project?.isPitchShifts ?? false,
    }),
  )
  return (
    clip && <ClipSpeed key={String(assetIdOf(clip))} clip={clip} isPitchShifts={isPitchShifts} />
  )
}

interface ClipSpeedProps {
  readonly clip: PMVideoTrackAssetModel
  readonly isPitchShifts: boolean
}

function ClipSpeed({ clip, isPitchShifts }: ClipSpeedProps) {
  // Made once per clip shown, as the key above remounts this component for another clip.
  const [visit] = useState(() => Symbol('a visit to the speed panel'))
  // A stored speed of 0 counts as normal speed.
  const [speed, chooseSpeed] = useChoice(clip.speed || 1)
  const [isPitchOn, choosePitch] = useChoice(isPitchShifts)

  const assetId = assetIdOf(clip)
  // Takes a slider position, not a speed: position 0.4 means speed 0.5, and from 1 on the two are
  // equal. The 20 sections of the slider over a range of 4 give the steps of 0.2 that `speedAt`
  // expects.
  const changeSpeed = async (place: number) => {
    // Taken before the first `await`, so that a move of the playhead during the edit is noticed
    // below.
    const isUntouched = touchPlayhead()
    // A clip with a display range of 0.6 seconds gets at most speed 3, so the slider's end at 4
    // gives `min(4, 3) = 3`.
    const wanted = Math.min(speedAt(place), highestSpeed(displayRangeOf(clip).duration))
    // Letting go at the speed already shown sends no edit, but still waits for pending ones and
    // plays the clip.
    if (wanted !== speed) updateVolumeSpeed({ assetId, volumeSpeed: wanted }, visit)
    await chooseSpeed(wanted)
    // Read from the store after the wait, because the user may have closed the panel or opened
    // another one by now. In that case, or if the playhead was moved, nothing is played.
    const isOpen = videoEditorPageState().showDialogType === BottomDialogType.Speed
    if (isOpen && isUntouched()) await playClip(assetId)
  }
  const log = (event: string) => Logger.addClickEventLog(event, { is_change: isPitchOn })
  return (
    <CommonBottomActionDialog
      height={164}
      addBottomInset
      title="变速"
      leading={
        <ApplyToAllButton
          onTap={() => {
            log(LogConstant.kActionClickVideoEditSpeedApplyToAll)
            // Sends speed and pitch together in one call, unlike the separate edits of the
            // controls.
            updateVoiceModeToAll({ volumeSpeed: speed, isPitchOn }, visit)
          }}
        />
      }
      onConfirm={() => {
        log(LogConstant.kActionClickVideoEditSpeedChange)
        // Playback started by `changeSpeed` may still be running when the user confirms.
        pauseHere()
        closePanel(BottomDialogType.Speed)
      }}
    >
      <div className={styles.speed}>
        <img src={imgNoX('voice_speed_slow')} alt="" draggable={false} />
        <SeekBar
          label="速度"
          max={4}
          sectionCount={20}
          value={placeOf(speed)}
          valueText={`${speed}X`}
          onValueChanged={pauseHere}
          onValueChangeEnd={(place) => unawaited(changeSpeed(place), 'changing the speed')}
          progressHeight={1}
          backgroundColor="#505050"
          progressColor="#505050"
          indicatorRadius={8}
          indicatorColor="#e6e6e6"
          tapRangeMinHeight={30}
        />
        <img src={imgNoX('voice_speed_fast')} alt="" draggable={false} />
      </div>
      <button
        type="button"
        role="switch"
        aria-checked={isPitchOn}
        className={styles.pitch}
        onClick={() => {
          Logger.addClickEventLog(LogConstant.kActionClickVideoEditSpeedPitch)
          // Both calls take the negated value from the same render, so the edit and the shown
          // switch agree.
          updateVideoPitchOn(!isPitchOn, visit)
          unawaited(choosePitch(!isPitchOn), 'changing the pitch')
        }}
      >
        <img
          src={imgNoX(isPitchOn ? 'voice_pitch_on' : 'voice_pitch_off')}
          alt=""
          width={16}
          height={16}
          draggable={false}
        />
        声音变调
      </button>
    </CommonBottomActionDialog>
  )
}

/**
 * Looks the clip up again by its id, since the `clip` of the component dates from before the edit
 * and its display range may be outdated. Does nothing if the clip or the project is gone.
 */
async function playClip(assetId: bigint): Promise<void> {
  const project = videoEditorPageProjectWrapper()
  const clip = project && findById(project.trackAssets, assetId)
  if (clip) await playSegment(project, displayRangeInSDKTime(displayRangeOf(clip)))
}
