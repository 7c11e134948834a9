/*
 * Offers the volume panel and deletion for the selected sound. Which texts, panel and log names
 * apply comes from a SoundKind record, looked up from the type of the selected key when a button
 * is tapped, so the sheet itself keeps no state. Deletion first asks in a dialog, and nothing but
 * its confirmation leads to an edit.
 */
import { showBottomDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { deleteSelected } from '#app/pages/video_editor/editing/delete_selected.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { openPanel } from '#app/pages/video_editor/editing/panels.ts'
import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { updateCurrentSelectedMusic } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { DeleteItem } from '#app/pages/video_editor/panel_parts/delete_item.tsx'
import { SecondItem } from '#app/pages/video_editor/panel_parts/second_item.tsx'
import { SheetRow } from '#app/pages/video_editor/panel_parts/sheet_row.tsx'
import {
  checkKeyType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'

/**
 * What differs between the kinds of sound. A further kind needs a record of its own and a case in
 * selectedKind, or it is treated as music.
 */
interface SoundKind {
  readonly deletion: string
  readonly volumePanel: BottomDialogType
  readonly volumeLog: string
  readonly deletionLog: string
  readonly cancelLog: string
  /** Clears the last choice from the library. */
  readonly forgetChoice?: () => void
}

const music: SoundKind = {
  deletion: '确定删除音乐',
  volumePanel: BottomDialogType.MusicVolume,
  volumeLog: LogConstant.kActionClickMusicVolumeBtn,
  deletionLog: LogConstant.kActionClickVideoEditMusicDeleteSure,
  cancelLog: LogConstant.kActionClickVideoEditMusicDeleteCancel,
  // The other two kinds leave this out, and the optional call in askToDelete then does nothing.
  forgetChoice: () => updateCurrentSelectedMusic(undefined),
}

const soundEffect: SoundKind = {
  deletion: '确定删除音效',
  volumePanel: BottomDialogType.EffectVolume,
  volumeLog: LogConstant.kActionClickEffectVolumeBtn,
  deletionLog: LogConstant.kActionClickVideoEditVolumeDeleteSure,
  cancelLog: LogConstant.kActionClickVideoEditVolumeDeleteCancel,
}

/**
 * Recordings share the volume panel of sound effects and differ from them in the dialog title and
 * the log names.
 */
const recording: SoundKind = {
  deletion: '确定删除录音',
  volumePanel: BottomDialogType.EffectVolume,
  volumeLog: LogConstant.kActionClickRecordVolumeBtn,
  deletionLog: LogConstant.kActionClickRecordDeleteConfirm,
  cancelLog: LogConstant.kActionClickRecordDeleteCancel,
}

/** The sheet for the selected music, sound effect or recording. */
export const MusicEditorActionSheet = () => (
  <SheetRow backIcon="third" onBack={clearSelection}>
    <SecondItem
      icon="music_icon_volume_white_48px_normal@3x"
      title="音量"
      onTap={() => {
        const { volumeLog, volumePanel } = selectedKind()
        Logger.addClickEventLog(volumeLog)
        openPanel(volumePanel)
      }}
    />
    <DeleteItem onTap={askToDelete} />
  </SheetRow>
)

/**
 * Reads the selection anew on each call. A key of any type other than the two cases, so not just a
 * music key, ends up as music.
 */
function selectedKind(): SoundKind {
  switch (checkKeyType(videoEditorPageState().selectedKey)) {
    case VideoEditorTrackType.MusicEffect:
      return soundEffect
    case VideoEditorTrackType.Record:
      return recording
    default:
      return music
  }
}

function askToDelete(): void {
  // Fixed before the dialog opens, so that title, log names and forgetChoice belong to the same
  // kind even if the selection changes while the dialog is up.
  const kind = selectedKind()
  showBottomDialog({
    title: kind.deletion,
    actionTitles: ['删除'],
    colorStyle: 'White',
    isWarningAction: true,
    actionTap(index) {
      // A negative index means that the dialog was left without an action; index 0 is the single
      // action, the deletion. Both outcomes are logged before the early return.
      Logger.addClickEventLog(index < 0 ? kind.cancelLog : kind.deletionLog)
      if (index < 0) return
      kind.forgetChoice?.()
      deleteSelected()
    },
  })
}
