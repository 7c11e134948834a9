/** The actions of the filter panel. */

import { succeeds } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { rememberProject } from '#app/pages/video_editor/editing/editor_store.ts'
import type { FilterResourceBean } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { bringFilter } from '#app/pages/video_editor/panels/filter/filter_files.ts'
import { updateFilter } from '#app/pages/video_editor/project/edits/change_filter.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'

/** Only the last choice counts: filters that are still loading are dropped. */
const choices = new LatestRequest()

/** Resolves when the project has the filter, or the user knows of a failure. */
export async function applyFilter(
  filter: FilterResourceBean,
  clipId: bigint | 'all',
  visit?: symbol,
): Promise<void> {
  const isNewest = choices.begin()
  const isOpen = rememberProject()
  const apply = async () => {
    const { resourcePath } = await bringFilter(filter)
    if (!isNewest() || !isOpen()) return
    await changeProject((project) => updateFilter(project, clipId, { ...filter, resourcePath }), {
      visit,
    })
  }
  await succeeds(apply())
}
