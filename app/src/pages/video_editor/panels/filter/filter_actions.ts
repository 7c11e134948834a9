/** The actions of the filter panel. */

import { succeeds } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  rememberProject,
  videoEditorPageProjectWrapper,
} from '#app/pages/video_editor/editing/editor_store.ts'
import type { FilterResourceBean } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { bringFilter } from '#app/pages/video_editor/panels/filter/filter_files.ts'
import { updateFilter } from '#app/pages/video_editor/project/edits/change_filter.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'

interface Choice {
  readonly filter: FilterResourceBean
  /** Whether the project for which it was made is still open. */
  readonly isOpen: () => boolean
}

/**
 * The latest choice for each clip, and the one for all clips without a later choice of their own.
 * An earlier choice whose file is still loading is dropped.
 */
const latest = new Map<bigint | 'all', Choice>()
const choiceFor = (clipId: bigint) => latest.get(clipId) ?? latest.get('all')

/** The choices whose files are still loading. */
const loading = new Set<Choice>()

/** The filters that clips of the open project get as soon as their files have loaded. */
export function comingFilters(): readonly FilterResourceBean[] {
  const { trackAssets = [] } = videoEditorPageProjectWrapper() ?? {}
  const isWanted = (choice: Choice) =>
    choice.isOpen() && trackAssets.some((clip) => choiceFor(assetIdOf(clip)) === choice)
  return [...loading].filter(isWanted).map(({ filter }) => filter)
}

/** Resolves when the project has the filter, or the user knows of a failure. */
export async function applyFilter(
  filter: FilterResourceBean,
  clipId: bigint | 'all',
  visit?: symbol,
): Promise<void> {
  const choice = { filter, isOpen: rememberProject() }
  if (clipId === 'all') latest.clear()
  latest.set(clipId, choice)
  const isFor = (id: bigint) => choiceFor(id) === choice
  const apply = async () => {
    loading.add(choice)
    const { resourcePath } = await bringFilter(filter).finally(() => loading.delete(choice))
    if (!choice.isOpen()) return
    await changeProject((project) => updateFilter(project, isFor, { ...filter, resourcePath }), {
      name: 'updateFilter',
      visit,
    })
  }
  await succeeds(apply())
}
