/*
 * Derives the state of three buttons from the clip under the playhead and the playing flag. Play
 * and pause call the preview control directly, whereas the jumps are only fired as events on the
 * bus, and nothing here moves the playhead. The jump buttons change their look once currentTime in
 * the state points to another clip.
 */
import { eventBus } from '#app/events/event_bus_hub.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { playOrPauseVideo } from '#app/pages/video_editor/editing/preview_control.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import {
  VideoEditorChangeScrollEvent,
  VideoEditorScrollType,
} from '#app/pages/video_editor/editing/video_editor_change_scroll_event.ts'
import { EditorIconButton } from '#app/pages/video_editor/editor_icon_button.tsx'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/project/timeline_lookups.ts'
import styles from '#app/pages/video_editor/video_editor_page_action_row.module.css'

/** The buttons to play and pause, and to jump from clip to clip. */
export function VideoEditorPagePlayActions() {
  const { isPlaying, isFirst, isLast } = useEditorView(
    'VideoEditorPagePlayActions',
    ({ videoState: { projectWrapper }, videoPageState }) => {
      const { index } = getCurrentTrackAndIndex(projectWrapper, videoPageState.currentTime)
      // With three clips the last index is 2, and 2 >= 3 - 1 makes isLast true. A single clip is
      // first and last at once, so both jump buttons are idle. Without a project the length counts
      // as 0 and the index is compared with -1.
      return {
        isPlaying: videoPageState.isPlaying,
        isFirst: index === 0,
        isLast: index >= (projectWrapper?.trackAssets.length ?? 0) - 1,
      }
    },
  )
  // The play button negates the flag read from the store at the press, not the rendered isPlaying,
  // so a press that comes before the next render still acts on the current value.
  return (
    <div className={styles.play}>
      <EditorIconButton
        icon={`preview_icon_upend_${isFirst ? 'black' : 'white'}_m_normal@3x`}
        label="上一个片段"
        size={20}
        isIdle={isFirst}
        onPressed={() => {
          Logger.addClickEventLog(LogConstant.kActionClickVideoEditPrevTrack)
          // The event carries just the direction; finding the target clip is left to whoever
          // listens.
          eventBus.fire(new VideoEditorChangeScrollEvent(VideoEditorScrollType.previousClip))
        }}
      />
      <EditorIconButton
        icon={`preview_icon_${isPlaying ? 'pause' : 'play'}_white_m_normal@3x`}
        label={isPlaying ? '暂停' : '播放'}
        size={20}
        onPressed={() => playOrPauseVideo(!videoEditorPageState().isPlaying)}
      />
      <EditorIconButton
        icon={`preview_icon_forward_${isLast ? 'black' : 'white'}_m_normal@3x`}
        label="下一个片段"
        size={20}
        isIdle={isLast}
        onPressed={() => {
          Logger.addClickEventLog(LogConstant.kActionClickVideoEditNextTrack)
          eventBus.fire(new VideoEditorChangeScrollEvent(VideoEditorScrollType.nextClip))
        }}
      />
    </div>
  )
}
