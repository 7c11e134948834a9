import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { fileFinder, VideoEditorResType } from '#app/pages/media/video_editor_res_utils.ts'
import { adjustProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  rememberProject,
  videoEditorPageProjectWrapper,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { filterCategories } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { bringFilterBack } from '#app/pages/video_editor/panels/filter/filter_files.ts'
import * as QLog from '#app/utils/q_log.ts'
import { changed } from '#proto/changed.ts'
import type { PMVideoTrackAssetModel } from '#proto/gen/saved_project_pb.js'

/**
 * Finds the files of the open project's colour filters again, or downloads them: an iPhone moves
 * their folder with each installation, and phones may empty it. Resolves with false after a failure,
 * which is told.
 */
export async function bringLostFilters(): Promise<boolean> {
  const isOpen = rememberProject()
  const { trackAssets = [], projectId = 0n } = videoEditorPageProjectWrapper() ?? {}
  const named = new Set(trackAssets.flatMap(({ filter }) => filter?.resourceFiles ?? []))
  const find = fileFinder()
  const found = new Map<string, string>()
  try {
    await Promise.all(
      [...named].map(async (path) => {
        const present = await find(path, VideoEditorResType.Filter, projectId)
        if (present === path) return
        const filter = filters.find(({ sdkInfo }) => path.endsWith(`/${sdkInfo?.resAlias}`))
        if (present) found.set(path, present)
        else if (filter) found.set(path, await bringFilterBack(filter))
      }),
    )
    if (found.size === 0 || !isOpen()) return true
    // Also where the path is the same: the engine has to load the file.
    const place = (clip: PMVideoTrackAssetModel) => {
      const [path = ''] = clip.filter?.resourceFiles ?? []
      const present = found.get(path)
      if (!clip.filter || !present) return clip
      return changed(clip, { filter: changed(clip.filter, { resourceFiles: [present] }) })
    }
    await adjustProject(
      (project) => changed(project, { trackAssets: project.trackAssets.map(place) }),
      { name: 'bringLostFilters' },
    )
    return true
  } catch (error) {
    QLog.e(`a filter is missing: ${error}`, 'video_editor_page')
    if (isOpen()) showQToast('滤镜加载失败，请检查网络后重试')
    return false
  }
}

const filters = filterCategories.flatMap((category) => category.filters ?? [])
