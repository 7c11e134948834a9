/** The actions of the filter panel. */

import { succeeds } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { rememberProject } from '#app/pages/video_editor/editing/editor_store.ts'
import type { FilterResourceBean } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { bringFilter } from '#app/pages/video_editor/panels/filter/filter_files.ts'
import { updateFilter } from '#app/pages/video_editor/project/edits/change_filter.ts'

/**
 * The latest choice for each clip, and the one for all clips without a later choice of their own.
 * An earlier choice whose file is still loading is dropped.
 */
const latest = new Map<bigint | 'all', symbol>()

/** Resolves when the project has the filter, or the user knows of a failure. */
export async function applyFilter(
  filter: FilterResourceBean,
  clipId: bigint | 'all',
  visit?: symbol,
): Promise<void> {
  const choice = Symbol('the choice of a filter')
  if (clipId === 'all') latest.clear()
  latest.set(clipId, choice)
  const isFor = (id: bigint) => (latest.get(id) ?? latest.get('all')) === choice
  const isOpen = rememberProject()
  const apply = async () => {
    const { resourcePath } = await bringFilter(filter)
    if (!isOpen()) return
    await changeProject((project) => updateFilter(project, isFor, { ...filter, resourcePath }), {
      name: 'updateFilter',
      visit,
    })
  }
  await succeeds(apply())
}
