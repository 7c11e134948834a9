import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { tellFailure } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeOpenProject, type OpenProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  VideoEditorActionType,
  type VideoEditorCacheModel,
} from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { wrapSubtitles } from '#app/pages/video_editor/project/edits/change_shape.ts'
import { restoreClips } from '#app/pages/video_editor/project/edits/restore_clips.ts'
import { openAllAssets } from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { phoneScreen } from '#toolkit/screen.ts'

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

/** Takes back the last edit that still shows, and tells the user which it was. */
export async function rollBackAction(): Promise<void> {
  let undone: VideoEditorCacheModel | undefined
  const edit = changeOpenProject(async (open) => {
    const undoSnapshots = [...open.undoSnapshots]
    let { projectWrapper } = open
    // What was added may have been deleted by hand since.
    while (projectWrapper === open.projectWrapper && undoSnapshots.length > 0) {
      undone = undoSnapshots.pop()
      if (undone) projectWrapper = await takeBack(open, undone)
    }
    if (projectWrapper === open.projectWrapper) undone = undefined
    else projectWrapper = wrapSubtitles(projectWrapper, phoneScreen.value.width)
    return { ...open, projectWrapper, undoSnapshots }
  })
  tellFailure(edit)
  await edit.then(
    () => {
      const name = undone && names.get(undone.type)
      if (name) showQToast(`撤销: ${name}`)
    },
    () => {},
  )
}

const takeBack = async ({ projectWrapper }: OpenProject, edit: VideoEditorCacheModel) =>
  edit.takeBack?.(projectWrapper, edit.data) ?? openAllAssets(restoreClips(projectWrapper, edit))
