/** What the filter panel does with the clips. */

import { tellFailure } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { rememberProject } from '#app/pages/video_editor/editing/editor_store.ts'
import type { FilterResourceBean } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { bringFilter } from '#app/pages/video_editor/panels/filter/filter_files.ts'
import { updateFilter } from '#app/pages/video_editor/project/edits/change_filter.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'

/** A filter that is still loading gives way to the one that is chosen next. */
const choices = new LatestRequest()

/** Ends when the project has the filter, or when the user has been told that it will not. */
export async function applyFilter(
  filter: FilterResourceBean,
  clipId: bigint | 'all',
  visit?: symbol,
): Promise<void> {
  const isNewest = choices.begin()
  const isOpen = rememberProject()
  const edit = bringFilter(filter).then(({ resourcePath }) => {
    if (!isNewest() || !isOpen()) return
    return changeProject((project) => updateFilter(project, clipId, { ...filter, resourcePath }), {
      visit,
    })
  })
  tellFailure(edit)
  await edit.catch(() => {})
}
