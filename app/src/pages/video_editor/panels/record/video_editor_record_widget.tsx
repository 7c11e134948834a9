/*
 * Ties the hold button, the choice of a voice changer and the recordings together. While the panel
 * is open and the app is not paused, one PanelRecorder is kept ready; each press hands it to a new
 * VoiceTake along with the changer in force, and a release ends that take. The take reports back
 * through callbacks that switch the recording state, and its result goes to the log and to the
 * picker. Dialog and picker take turns: the one not in use is inert.
 */
import { useEffect, useRef, useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { closePanel } from '#app/pages/video_editor/editing/panels.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { CommonBottomActionDialog } from '#app/pages/video_editor/panel_parts/bottom_action_dialog_widget.tsx'
import { PanelRecorder } from '#app/pages/video_editor/panels/record/panel_recorder.ts'
import { RecordButton } from '#app/pages/video_editor/panels/record/record_button.tsx'
import styles from '#app/pages/video_editor/panels/record/video_editor_record_widget.module.css'
import { VoiceTake } from '#app/pages/video_editor/panels/record/voice_take.ts'
import { VideoEditorChangerWidget } from '#app/pages/video_editor/panels/sound/video_editor_changer_widget.tsx'
import { changerName } from '#app/pages/video_editor/panels/sound/whine.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** The panel that records the user's voice while the button is held. */
export default function VideoEditorRecordWidget() {
  const { isOpen, lastChangerId } = useEditorView(
    'VideoEditorRecordWidget',
    ({ videoPageState }) => ({
      isOpen: videoPageState.showDialogType === BottomDialogType.Record,
      lastChangerId: videoPageState.selectRecordChangerId,
    }),
  )
  const [chosenId, setChosenId] = useState<number>()
  const [isPicking, setIsPicking] = useState(false)
  const [isRecording, setIsRecording] = useState(false)
  const [hasRecorded, setHasRecorded] = useState(false)
  // Kept in a ref, so that the release and the cleanup reach the running take without a new
  // render. It is not cleared when a take ends: a late release() then has no effect, and discard()
  // returns at once.
  const take = useRef<VoiceTake>(undefined)
  const recorder = useRef<PanelRecorder>(undefined)
  // The microphone is open only while the panel is visible.
  const isListening = useNotifier(appState) !== 'paused' && isOpen
  // Leaving the foreground closes the recorder, and coming back makes a new one. The ref is
  // emptied first, so that no new take gets a recorder that is closing. close() itself waits for
  // the running recording, which can therefore still be stored.
  useEffect(() => {
    if (!isListening) return undefined
    const opened = new PanelRecorder()
    recorder.current = opened
    return () => {
      recorder.current = undefined
      opened.close()
    }
  }, [isListening])
  // Closing or unmounting the panel drops a take that is still running, while one that was already
  // released is kept. A pause does not run this cleanup: there the button releases the take, which
  // keeps what was recorded.
  useEffect(() => (isOpen ? () => take.current?.discard() : undefined), [isOpen])

  // Must be ?? and not ||, because 0 is a valid choice: with 0 chosen and 3 used last, the result
  // is 0.
  const changerId = chosenId ?? lastChangerId
  const record = async () => {
    // There is no recorder while the app is paused or the panel is closed, so such a press is
    // ignored.
    if (!recorder.current) return
    // The changer is fixed at the press. A later choice counts from the next take on.
    take.current = new VoiceTake({
      recorder: recorder.current,
      changerId,
      onStart: () => setIsRecording(true),
      onStop: () => setIsRecording(false),
    })
    setHasRecorded(await take.current.record())
  }
  return (
    <div className={styles.panel}>
      <div inert={isPicking}>
        <CommonBottomActionDialog
          height={136}
          addBottomInset
          title="录音"
          onConfirm={() => {
            // is_change holds only what was picked since the panel was mounted. A changer taken
            // over from the store is logged as an empty string.
            Logger.addClickEventLog(LogConstant.kActionClickRecordConfirm, {
              is_record: hasRecorded,
              is_change: chosenId ?? '',
            })
            closePanel(BottomDialogType.Record)
          }}
        >
          <div className={styles.content}>
            <span className={styles.state} role="status">
              {isRecording ? '录音中' : '长按录音'}
              {isRecording && (
                <img src={imgNoX('video_editor_recording_btn.gif')} alt="" width={8} height={8} />
              )}
            </span>
            <RecordButton
              isRecording={isRecording}
              onPress={() => unawaited(record(), 'recording a voice')}
              onRelease={() => take.current?.release()}
            />
            <button
              type="button"
              className={styles.voice}
              onClick={() => {
                Logger.addClickEventLog(LogConstant.kActionClickRecordChanger)
                setIsPicking(true)
              }}
            >
              {changerId === 0 ? (
                <>
                  <img
                    src={imgNoX('ios3x_music_icon_start point_white_48px_normal@3x')}
                    alt=""
                    width={20}
                    height={20}
                  />
                  变声
                </>
              ) : (
                changerName(changerId)
              )}
            </button>
          </div>
        </CommonBottomActionDialog>
      </div>
      <div className={styles.picker} data-open={isPicking || undefined} inert={!isPicking}>
        <VideoEditorChangerWidget
          isRecord={hasRecorded}
          onChanged={(id) => {
            // From here on this id takes precedence over the last one in the store.
            setChosenId(id)
            setIsPicking(false)
          }}
        />
      </div>
    </div>
  )
}
