/*
 * Lets the user choose a speed on a bar and switch the pitch, and writes both to the project while
 * the panel is open. Local choices, begun from the store's values, drive what is shown, and
 * confirming only logs, pauses and closes. The preview is paused as soon as the bar moves, and the
 * edit follows when the bar is let go. After that the clip is played at its new speed.
 */
import { useState } from 'react'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import {
  assetIdOf,
  displayRangeOf,
  findById,
} from '#app/pages/video_editor/models/project_element.ts'
import { videoEditorPageProjectWrapper } from '#app/pages/video_editor/tool/editor_store.ts'
import { playSegment } from '#app/pages/video_editor/tool/play_segment.ts'
import { pauseVideoIfNeed } from '#app/pages/video_editor/tool/preview_control.ts'
import {
  updateVideoPitchOn,
  updateVoiceModeToAll,
  updateVolumeSpeed,
} from '#app/pages/video_editor/tool/sound_actions.ts'
import { getCurrentVideoTrack } from '#app/pages/video_editor/tool/timeline_lookups.ts'
import { displayRangeInSDKTime } from '#app/pages/video_editor/tool/video_editor_time.ts'
import { ApplyToAllButton } from '#app/pages/video_editor/widgets/apply_to_all_button.tsx'
import { highestSpeed, placeOf, speedAt } from '#app/pages/video_editor/widgets/clip_speed.ts'
import { closePanel } from '#app/pages/video_editor/widgets/panels.ts'
import { useChoice } from '#app/pages/video_editor/widgets/use_choice.ts'
import { useEditorView } from '#app/pages/video_editor/widgets/use_editor_view.ts'
import styles from '#app/pages/video_editor/widgets/video_editor_speed_widget.module.css'
import { BottomDialogType } from '#app/redux/state/editor_sheets.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { CommonBottomActionDialog } from '#app/widgets/bottom_action_dialog_widget.tsx'
import { SeekBar } from '#app/widgets/seekbar/seekbar.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/** The speed of the clip under the playhead, and whether voices get higher with it. */
export default function VideoEditorSpeedWidget() {
  const { clip, isPitchShifts } = useEditorView(
    'VideoEditorSpeedWidget',
    ({ videoState: { projectWrapper: project }, videoPageState }) => ({
      clip: getCurrentVideoTrack(project, videoPageState).clip,
      isPitchShifts: project?.isPitchShifts ?? false,
    }),
  )
  // The initializer runs once per mount, so one symbol serves for all speed changes of this visit
  // and for applying to all; the pitch switch does not pass it.
  const [visit] = useState(() => Symbol('a visit to the speed panel'))
  // A speed of 0 counts as not set and becomes 1, which is why this is not a nullish check.
  const [speed, chooseSpeed] = useChoice(clip?.speed || 1)
  const [isPitchOn, choosePitch] = useChoice(isPitchShifts)
  // Has to stay below the hooks, since React needs the same hooks on each render.
  if (!clip) return null

  const assetId = assetIdOf(clip)
  // The asset id is kept from the render in which the bar was let go, so the same clip is played
  // after the wait, even if another one is under the playhead by then.
  const changeSpeed = async (place: number) => {
    // A clip's length limits its speed. If the place on the bar stands for 3 and the highest speed
    // for this duration is 2, the result is 2, and the bar goes back to the place of 2.
    const wanted = Math.min(speedAt(place), highestSpeed(displayRangeOf(clip).duration))
    // An unchanged speed makes no edit, but the clip is still played.
    if (wanted !== speed) updateVolumeSpeed({ assetId, volumeSpeed: wanted }, visit)
    await chooseSpeed(wanted)
    await playClip(assetId)
  }
  // In this panel is_change carries the state of the pitch switch.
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
            showQToast('已经应用到全部')
            // Passes on what is chosen in the panel, speed and pitch together, rather than the
            // clip's stored values.
            updateVoiceModeToAll({ volumeSpeed: speed, isPitchOn }, visit)
          }}
        />
      }
      onConfirm={() => {
        log(LogConstant.kActionClickVideoEditSpeedChange)
        unawaited(pauseVideoIfNeed(), 'pausing the preview')
        // Naming the type keeps this from closing another panel that has taken the place of this
        // one.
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
          onValueChanged={() => unawaited(pauseVideoIfNeed(), 'pausing the preview')}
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
          // Both calls negate the value of the same render, so the project and the switch get the
          // same state.
          updateVideoPitchOn(!isPitchOn)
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
 * Looks the clip up again by its id, because a new speed changes the range it takes on the
 * timeline and the clip from the render still has the old one. Nothing is played if the project or
 * the clip is gone.
 */
async function playClip(assetId: bigint): Promise<void> {
  const project = videoEditorPageProjectWrapper()
  const clip = project && findById(project.trackAssets, assetId)
  if (clip) await playSegment(project, displayRangeInSDKTime(displayRangeOf(clip)))
}
