/*
 * Wraps the rows below the clips in a window and shifts them as a whole. The editor's state tells
 * whether a panel concerns the lowest row, and the size of the phone's screen tells how far the
 * rows must go. Only the translation changes; the children stay the same.
 */
import type { ReactNode } from 'react'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import type { VideoEditorPageState } from '#app/pages/video_editor/editing/state/video_editor_page_state.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import {
  checkKeyType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { shouldTransSpace } from '#app/pages/video_editor/timeline/timeline_geometry.ts'
import styles from '#app/pages/video_editor/timeline/video_editor_page_lower_rows.module.css'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'

/**
 * The rows below the clips. On short screens they move up while a panel for the lowest row is open.
 */
export function VideoEditorPageLowerRows({ children }: { readonly children: ReactNode }) {
  const isPushed = useEditorView('VideoEditorPageTrackContainer', ({ videoPageState }) =>
    isAboutLowestRow(videoPageState),
  )
  // Zero if the screen is tall enough. On one of 375 by 667 without insets, 75 pixels remain where
  // 82 are needed, so the rows move up by 7.
  const space = shouldTransSpace(useNotifier(phoneScreen))
  return (
    <div className={styles.window}>
      <div className={styles.rows} style={{ translate: isPushed ? `0 ${-space}px` : undefined }}>
        {children}
      </div>
    </div>
  )
}

/**
 * The recording panel is enough by itself. The volume panel counts only while a recording or a
 * music effect is selected.
 */
function isAboutLowestRow({ showDialogType, selectedKey }: VideoEditorPageState): boolean {
  if (showDialogType === BottomDialogType.Record) return true
  const { Record, MusicEffect } = VideoEditorTrackType
  return (
    showDialogType === BottomDialogType.EffectVolume &&
    [Record, MusicEffect].includes(checkKeyType(selectedKey))
  )
}
