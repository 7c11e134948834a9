/*
 * Shows the entries for clip sound, music, sound effects and recording, and disables those that
 * cannot be used at the playhead. The two flags for this are derived from the app state by
 * roomAtPlayhead, through useEditorView, and not kept here. Taps open a panel of the editor,
 * except for music, which has a page of its own. Each handler also logs its tap.
 */
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { leaveTool } from '#app/pages/video_editor/editing/leave_tool.ts'
import { openPanel } from '#app/pages/video_editor/editing/panels.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { SecondItem } from '#app/pages/video_editor/panel_parts/second_item.tsx'
import { SheetRow } from '#app/pages/video_editor/panel_parts/sheet_row.tsx'
import { mayRecord } from '#app/pages/video_editor/panels/record/may_record.ts'
import { canAddAsset, getAudioTypeList } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { VideoEditorTrackType } from '#app/pages/video_editor/project/track_display_key.ts'
import { totalDurationInUserTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import type { AppState } from '#app/redux/state/app_state.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** The sheet with sounds to add at the playhead, and the settings for the own sound of clips. */
export function VideoEditorMusicSheet() {
  // The same playhead can allow an effect but not music, hence two flags. The entry for clip sound
  // depends on neither.
  const { hasRoomForMusic, isBeforeEnd } = useEditorView('VideoEditorMusicSheet', roomAtPlayhead)
  return (
    <SheetRow backIcon="second" onBack={leaveTool}>
      <SecondItem icon="video_editor_music_acoustic" title="原声" onTap={openClipSound} />
      <SecondItem
        icon="video_editor_music_music Library"
        disabledIcon="music_icon_music Library_white_48px_normal@3x"
        title="音乐"
        isEnabled={hasRoomForMusic}
        onTap={openMusicLibrary}
      />
      <SecondItem
        icon="music_icon_start point_white_48px_normal@3x"
        disabledIcon="music_icon_start_point_white_48px_normal@3x"
        title="音效"
        isEnabled={isBeforeEnd}
        onTap={openSoundEffects}
      />
      <SecondItem
        icon="video_editor_sheet_record_3x.webp"
        disabledIcon="ios3x_record_black.webp"
        title="录音"
        isEnabled={isBeforeEnd}
        onTap={openRecorder}
      />
    </SheetRow>
  )
}

/** Sound effects and recordings may overlap; pieces of music may not. */
function roomAtPlayhead({ videoState: { projectWrapper: project }, videoPageState }: AppState) {
  // Without an open project there is nothing to add to, so the three entries that add sound are
  // disabled.
  if (!project) return { hasRoomForMusic: false, isBeforeEnd: false }
  const { currentTime } = videoPageState
  // Only pieces of music count as neighbours. addSound makes the same check again when it edits,
  // since the project may have changed by then.
  const music = getAudioTypeList(project.audioAssets, VideoEditorTrackType.Music)
  // The comparison with the end is strict: with a total duration of 10, a playhead at 9 allows
  // effects and recordings, but one at 10 does not, as nothing of the video is left there.
  return {
    hasRoomForMusic: canAddAsset(project, currentTime, music),
    isBeforeEnd: currentTime.start < totalDurationInUserTime(project).duration,
  }
}

/**
 * Despite its name, BottomDialogType.Music is the panel for the clips' own sound; the music
 * library is not a panel but the route below.
 */
function openClipSound(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditMusicVolu)
  openPanel(BottomDialogType.Music)
}

/**
 * One tap is logged as two events, so counts of the two are not independent.
 */
function openMusicLibrary(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditMusic)
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditMusicEditMusic)
  // Not awaited, as nothing here depends on what happens on that page.
  unawaited(appNavigator.pushNamed('plumo://dock/editorMusicPage'), 'choosing music')
}

function openSoundEffects(): void {
  openPanel(BottomDialogType.Effect)
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditMusicEditEffect)
}

/**
 * Logged before the check, so the count includes taps that mayRecord turns down. The panel opens
 * only after a positive answer, and otherwise this sheet simply stays.
 */
async function openRecorder(): Promise<void> {
  Logger.addClickEventLog(LogConstant.kActionClickRecordBtn)
  if (await mayRecord()) openPanel(BottomDialogType.Record)
}
