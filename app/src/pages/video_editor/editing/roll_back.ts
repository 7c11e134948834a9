/*
 * Undoes the newest edit through changeOpenProject, then brings the rest of the editor in line
 * with the restored project. The project is replaced first. The search for lost filters then
 * starts without being awaited, while the toast, the shape and the cover follow in that order.
 */
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { showCover } from '#app/pages/video_editor/cover/cover.ts'
import { succeeds } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeOpenProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { followShape } from '#app/pages/video_editor/editing/preview_control.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { undone } from '#app/pages/video_editor/editing/undo.ts'
import { bringLostFilters } from '#app/pages/video_editor/panels/filter/lost_filters.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const names = new Map([
  [VideoEditorActionType.add, '添加'],
  [VideoEditorActionType.delete, '删除'],
  [VideoEditorActionType.split, '剪切'],
  [VideoEditorActionType.copy, '复制'],
  [VideoEditorActionType.speed, '变速'],
  [VideoEditorActionType.transition, '转场'],
  [VideoEditorActionType.order, '排序'],
  [VideoEditorActionType.other, '修改'],
])

/** Undoes the last edit: restores the snapshot, and tells the user which edit that was. */
export async function rollBackAction(): Promise<void> {
  let type: VideoEditorActionType | undefined
  const undo = async () => {
    await changeOpenProject(
      (open) => {
        // Read before undone() removes the step. With an empty stack this stays undefined and
        // undone() returns the project unchanged.
        type = open.undoSnapshots.at(-1)?.type
        return undone(open)
      },
      { name: 'rollBackAction' },
    )
    // The edit may have replaced a filter whose file was missing.
    unawaited(bringLostFilters(), 'finding lost filters')
    // No toast appears for an empty stack, nor for a step of type project or rollback, which have
    // no entry in names.
    const name = type !== undefined && names.get(type)
    if (name) showQToast(`撤销: ${name}`)
    await followShape()
    await showCover()
  }
  await succeeds(undo())
}
