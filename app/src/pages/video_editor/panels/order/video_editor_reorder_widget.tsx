/*
 * Lets the user drag the clips into another order and changes the project once, on confirmation.
 * The new order lives in local state as a list of ids, while the clips themselves come from the
 * store; each render joins the two into the list that is shown. Dragging replaces the ids only, so
 * closing with the other button discards the order and leaves the project as it was.
 */
import { useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { editProject } from '#app/pages/video_editor/editing/edit_project.ts'
import { closePanel } from '#app/pages/video_editor/editing/panels.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { CommonBottomActionDialog } from '#app/pages/video_editor/panel_parts/bottom_action_dialog_widget.tsx'
import styles from '#app/pages/video_editor/panels/order/video_editor_reorder_widget.module.css'
import { orderClips } from '#app/pages/video_editor/project/edits/order_clips.ts'
import {
  assetIdOf,
  clipRangeOf,
  findById,
} from '#app/pages/video_editor/project/project_element.ts'
import { timeFormatter } from '#app/pages/video_editor/project/video_editor_time.ts'
import { VideoEditorImageDisplay } from '#app/pages/video_editor/timeline/video_editor_image_display.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { ToviReorderableListView } from '#app/widgets/tovi_reorderable_list.tsx'
import { type PMVideoTrackAssetModel, PMVideoTrackAssetType } from '#proto/gen/saved_project_pb.js'

/** The panel for the order of the clips, which is applied when the user confirms it. */
export default function VideoEditorReorderWidget() {
  const clips = useEditorView(
    'VideoEditorReorderWidget',
    ({ videoState }) => videoState.projectWrapper?.trackAssets,
  )
  // Read from the project at the first render only. Later changes to the clips do not alter this
  // list; they are merged in below, where deleted clips drop out and clips it does not know go to
  // the end.
  const [order, setOrder] = useState(() => clips?.map(assetIdOf) ?? [])
  // Clips may be deleted or restored while the panel is open.
  const shown = [
    ...order.flatMap((id) => findById(clips ?? [], id) ?? []),
    ...(clips ?? []).filter((clip) => !order.includes(assetIdOf(clip))),
  ]
  // The target is a position in the list before the clip is taken out. With A, B, C, D, moving
  // from 0 to 3 gives B, C before and D after, so B, C, A, D; moving from 3 to 1 gives A, D, B, C.
  const reorder = (from: number, to: number) => {
    // The positions refer to the list on screen, which can differ from the stored order once clips
    // were deleted or restored.
    const ids = shown.map(assetIdOf)
    const moved = ids[from]
    // A position outside the list changes nothing.
    if (moved === undefined) return
    const before = ids.slice(0, to).filter((id) => id !== moved)
    const after = ids.slice(to).filter((id) => id !== moved)
    setOrder([...before, moved, ...after])
  }
  const close = () => closePanel(BottomDialogType.Sort)
  return (
    <CommonBottomActionDialog
      height={171}
      addBottomInset
      title="排序"
      leading={
        <button
          type="button"
          className={styles.cancel}
          aria-label="关闭"
          onClick={() => {
            Logger.addClickEventLog(LogConstant.kActionClickVideoEditOrderClose)
            close()
          }}
        >
          <img src={imgNoX('video_reorder_cancel')} alt="" width={30} height={30} />
        </button>
      }
      onConfirm={() => {
        Logger.addClickEventLog(LogConstant.kActionClickVideoEditOrderSure)
        // Taken from the shown clips, so that a clip deleted meanwhile is left out and a restored
        // one is included.
        const ids = shown.map(assetIdOf)
        editProject((project) => orderClips(project, ids), {
          name: 'orderTrackAssetAction',
          undoType: VideoEditorActionType.order,
        })
        close()
      }}
    >
      <ToviReorderableListView onReorder={reorder} className={styles.clips}>
        {shown.map((clip) => (
          <Clip
            key={String(assetIdOf(clip))}
            clip={clip}
            name={`片段 ${(clips ?? []).indexOf(clip) + 1}`}
          />
        ))}
      </ToviReorderableListView>
      <p className={styles.hint}>长按拖动改变播放顺序</p>
    </CommonBottomActionDialog>
  )
}

interface ClipProps {
  readonly clip: PMVideoTrackAssetModel
  /** The clip's name on the timeline, where the old order is still visible. */
  readonly name: string
}

function Clip({ clip, name }: ClipProps) {
  // The picture is the one at the start of the clip's range. Durations below 1 are raised to 1 for
  // the label, so 0.4 is formatted as 1.
  const { startTime, duration } = clipRangeOf(clip)
  return (
    <span className={styles.clip}>
      {timeFormatter(Math.max(1, duration))}
      <span className={styles.picture}>
        <VideoEditorImageDisplay clip={clip} time={startTime} name={name} />
        {clip.type === PMVideoTrackAssetType.TYPE_IMAGE && (
          <img
            className={styles.photoMark}
            src={imgNoX('reorder_item_image_mark_icon')}
            alt=""
            width={12}
            height={12}
          />
        )}
      </span>
    </span>
  )
}
