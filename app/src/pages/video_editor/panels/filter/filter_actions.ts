/** The actions of the filter panel. */

import { succeeds } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import type { FilterResourceBean } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { folderOf } from '#app/pages/video_editor/panels/filter/filter_files.ts'
import { bringLostFilters } from '#app/pages/video_editor/panels/filter/lost_filters.ts'
import { updateFilter } from '#app/pages/video_editor/project/edits/change_filter.ts'

/**
 * Resolves when the project has the filter with its file, or the user knows of a failure. Until the
 * file comes, the filter is a lost one: an export waits for it, and a draft keeps it.
 */
export async function applyFilter(
  filter: FilterResourceBean,
  clipId: bigint | 'all',
  visit?: symbol,
): Promise<void> {
  const isFor = (id: bigint) => clipId === 'all' || id === clipId
  const resourcePath = folderOf(filter)
  const apply = async () => {
    await changeProject((project) => updateFilter(project, isFor, { ...filter, resourcePath }), {
      name: 'updateFilter',
      visit,
    })
    if (filter.sdkInfo && !resourcePath) await bringLostFilters()
  }
  await succeeds(apply())
}
