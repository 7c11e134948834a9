/*
 * Moves all rows as one block with the CSS translate property, inside a window element that stays
 * in place. Whether to move comes from the editor's store and how far from the phone's screen
 * size; the two meet only in the inline style.
 */
import type { ReactNode } from 'react'
import { shouldTransSpace } from '#app/pages/video_editor/tool/timeline_geometry.ts'
import styles from '#app/pages/video_editor/widgets/content/video_editor_page_lower_rows.module.css'
import { useEditorView } from '#app/pages/video_editor/widgets/use_editor_view.ts'
import { BottomDialogType } from '#app/redux/state/editor_sheets.ts'
import { checkKeyType, VideoEditorTrackType } from '#app/redux/state/track_display_key.ts'
import type { VideoEditorPageState } from '#app/redux/state/video_editor_page_state.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'

/** The rows below the clips. Where the screen is short, panels about the lowest row push them up. */
export function VideoEditorPageLowerRows({ children }: { readonly children: ReactNode }) {
  const isPushed = useEditorView('VideoEditorPageTrackContainer', ({ videoPageState }) =>
    isAboutLowestRow(videoPageState),
  )
  // Worked out on each render, pushed or not. With a space of 40 the style is "0 -40px" while a
  // panel pushes the rows; otherwise there is no inline translate at all.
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
 * The Record dialog counts whatever is selected. The EffectVolume dialog counts only while the
 * selected key is of type Record or MusicEffect, so for another kind of element it leaves the rows
 * where they are.
 */
function isAboutLowestRow({ showDialogType, selectedKey }: VideoEditorPageState): boolean {
  if (showDialogType === BottomDialogType.Record) return true
  const { Record, MusicEffect } = VideoEditorTrackType
  return (
    showDialogType === BottomDialogType.EffectVolume &&
    [Record, MusicEffect].includes(checkKeyType(selectedKey))
  )
}
