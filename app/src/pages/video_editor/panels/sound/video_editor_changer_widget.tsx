/*
 * Lets the user pick a voice from the strip, keeping the pick in local state until it is
 * confirmed. Confirming writes it to the editor's store and reports it through onChanged; closing
 * reports the original voice instead and leaves the store as it was. The caller therefore hears of
 * the outcome in both cases, but not of taps in between.
 */
import { useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { updateCurrentRecordChangerId } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { CommonBottomActionDialog } from '#app/pages/video_editor/panel_parts/bottom_action_dialog_widget.tsx'
import styles from '#app/pages/video_editor/panels/sound/video_editor_changer_widget.module.css'
import { VoiceStrip } from '#app/pages/video_editor/panels/sound/voice_strip.tsx'
import { whines } from '#app/pages/video_editor/panels/sound/whine.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'

interface VideoEditorChangerWidgetProps {
  /**
   * Called with an AudioChangerType: 0, the original voice, if the user leaves without a choice.
   */
  readonly onChanged: (changerId: number) => void
  /** Whether the user has already recorded something. */
  readonly isRecord: boolean
}

/** The panel for the voice of the next recordings. */
export function VideoEditorChangerWidget({ onChanged, isRecord }: VideoEditorChangerWidgetProps) {
  // Runs once, when the panel is mounted. A stored id that is not among the whines falls back to
  // 0, so that the strip does not start with a voice it cannot offer.
  const [changerId, setChangerId] = useState(() => {
    const { selectRecordChangerId: last } = videoEditorPageState()
    return whines.some((whine) => whine.changerId === last) ? last : 0
  })
  return (
    <CommonBottomActionDialog
      height={136}
      addBottomInset
      title="变声"
      leading={
        <button
          type="button"
          className={styles.close}
          aria-label="关闭"
          onClick={() => {
            Logger.addClickEventLog(LogConstant.kActionClickChangerClose)
            // The stored id is not reset here: a panel mounted later starts with the last
            // confirmed voice again, even though the caller has now been told 0.
            setChangerId(0)
            onChanged(0)
          }}
        >
          <img
            src={imgNoX('ios3x_Popup_icon_enter_white_48px_normal@3x')}
            alt=""
            width={24}
            height={24}
          />
        </button>
      }
      onConfirm={() => {
        // The value logged as is_change is the position in whines, not the changer id, so
        // reordering that list changes the meaning of the logs. It is -1 for an id that is not in
        // the list.
        Logger.addClickEventLog(LogConstant.kActionClickChangerConfirm, {
          is_record: isRecord,
          is_change: whines.findIndex((whine) => whine.changerId === changerId),
        })
        // Stored before the callback, so that a caller that reads the store from onChanged finds
        // the new id there.
        updateCurrentRecordChangerId(changerId)
        onChanged(changerId)
      }}
    >
      <div className={styles.voices}>
        <VoiceStrip changerId={changerId} onChoose={setChangerId} />
      </div>
    </CommonBottomActionDialog>
  )
}
