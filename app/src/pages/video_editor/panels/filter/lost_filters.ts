/**
 * Finds the files of the open project's colour filters again, or downloads them: an iPhone moves
 * their folder with each installation, and phones may empty it.
 */

import { adjustProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  rememberProject,
  videoEditorPageProjectWrapper,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { filterCategories } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { bringFilterBack, hasFilterAt } from '#app/pages/video_editor/panels/filter/filter_files.ts'
import { changed } from '#proto/changed.ts'
import type { PMVideoTrackAssetModel } from '#proto/gen/saved_project_pb.js'

const filters = filterCategories.flatMap((category) => category.filters ?? [])

/** The filters whose files are not where the project looks for them. */
export async function lostFilters() {
  const { trackAssets = [] } = videoEditorPageProjectWrapper() ?? {}
  const paths = new Set(trackAssets.flatMap(({ filter }) => filter?.resourceFiles ?? []))
  const lost = [...paths].map(async (path) => {
    const filter = filters.find(({ sdkInfo }) => path.endsWith(`/${sdkInfo?.resAlias}`))
    return filter && !(await hasFilterAt(path, filter)) ? [{ path, filter }] : []
  })
  return (await Promise.all(lost)).flat()
}

/** Rejects if one of them does not come. */
export async function bringLostFilters(): Promise<void> {
  const isOpen = rememberProject()
  const arrivals = (await lostFilters()).map(async ({ path, filter }) => {
    const resourceFiles = [await bringFilterBack(filter)]
    if (!isOpen()) return
    // Also where the path is the same: the engine has to load the file.
    const place = (clip: PMVideoTrackAssetModel) =>
      clip.filter?.resourceFiles[0] === path
        ? changed(clip, { filter: changed(clip.filter, { resourceFiles }) })
        : clip
    await adjustProject(
      (project) => changed(project, { trackAssets: project.trackAssets.map(place) }),
      { name: 'bringLostFilters' },
    )
  })
  await Promise.all(arrivals)
}
