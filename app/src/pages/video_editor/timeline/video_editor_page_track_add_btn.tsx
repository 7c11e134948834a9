/*
 * Shows a floating button that opens the clip picker and adds what was picked to the project. Two
 * conditions hide it: the page state, when a dialog, the text editor or a drag is active, and the
 * geometry, when a handle of the selected clip lies below it. The second depends on the scroll
 * position, so it is read from the scroller instead of the editor's state.
 */
import { useSyncExternalStore } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import type { TimelineScroller, TimelineView } from '#app/pages/media/timeline_scroller.ts'
import { addTrackAssets } from '#app/pages/video_editor/editing/add_clips.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { EditorIconButton } from '#app/pages/video_editor/editor_icon_button.tsx'
import { assetIdOf, findById } from '#app/pages/video_editor/project/project_element.ts'
import { getCurrentVideoTrack } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { checkKeyId } from '#app/pages/video_editor/project/track_display_key.ts'
import { userRangeOf } from '#app/pages/video_editor/project/video_editor_time.ts'
import styles from '#app/pages/video_editor/timeline/video_editor_page_track_add_btn.module.css'
import { openClipPicker } from '#app/routers/photo_pick_pages.ts'
import type { Media } from '#proto/gen/media_pb.js'
import { phoneScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The button that adds clips. It hides behind panels, and from the handles of the selected clip.
 */
export function VideoEditorPageTrackAddBtn({ scroller }: { readonly scroller: TimelineScroller }) {
  // Holds only what changes with the editor's state. The range of the selected clip is passed on
  // to the overlap test, which runs again when the scroller reports a change.
  const { hasPlace, selected } = useEditorView(
    'VideoEditorPageTrackAddBtn',
    ({ videoState: { projectWrapper: project }, videoPageState }) => {
      const { showDialogType, showEditorText, selectedKey, movingKey } = videoPageState
      const clip = project && findById(project.trackAssets, checkKeyId(selectedKey))
      return {
        hasPlace: showDialogType === BottomDialogType.None && !showEditorText && !movingKey,
        selected: clip && userRangeOf(clip, project),
      }
    },
  )
  // The snapshot is a boolean, so scrolling renders the button again only when it starts or stops
  // covering a handle. Without a selected clip it is false.
  const isOverHandle = useSyncExternalStore(
    scroller.listen,
    () => selected !== undefined && liesOverHandle(selected, scroller.view),
  )
  if (!hasPlace || isOverHandle) return null
  return (
    <div className={styles.place}>
      <EditorIconButton
        icon="material_icon_add_white_m_normal@3x"
        label="添加片段"
        size={32}
        onPressed={pickClips}
      />
    </div>
  )
}

/** In pixels, as in the button's styles. */
const kWidth = 32
const kRightMargin = 16
/** The touch target of a handle, in pixels outside and inside of its clip. */
const kHandleOutside = 28
const kHandleInside = 10

/**
 * On a screen 390 wide, the button spans 147 to 179 right of the middle. With the playhead at 3, a
 * scale of 40 and a clip from 2 to 6, the end lies at 120 and its handle reaches from 110 to 148,
 * so the button hides. If the clip ended at 5, the handle would reach only to 108 and the button
 * would stay.
 */
function liesOverHandle(
  { start, end }: { readonly start: number; readonly end: number },
  { time, scale }: TimelineView,
): boolean {
  // Measured from the playhead, which is in the middle of the screen.
  const right = phoneScreen.value.width / 2 - kRightMargin
  const left = right - kWidth
  // Both comparisons are strict, so ranges that merely touch do not overlap.
  const isOver = (from: number, to: number) => from < right && to > left
  const [first, last] = [(start - time) * scale, (end - time) * scale]
  return (
    isOver(first - kHandleOutside, first + kHandleInside) ||
    isOver(last - kHandleInside, last + kHandleOutside)
  )
}

function pickClips(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditAdd)
  // Read when the button is tapped, before the picker opens, so the id that is passed on does not
  // change while the user is picking.
  const { clip } = getCurrentVideoTrack(videoEditorPageProjectWrapper(), videoEditorPageState())
  const addClips = (picked: readonly Media[]) => addTrackAssets(picked, clip && assetIdOf(clip))
  unawaited(openClipPicker(addClips), 'picking clips')
}
