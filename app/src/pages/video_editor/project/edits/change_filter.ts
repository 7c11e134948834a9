import { create } from '@bufbuild/protobuf'
import type { FilterResourceBean } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { changed } from '#proto/changed.ts'
import {
  type PMVideoFilterModel,
  PMVideoFilterModelSchema,
  type VideoProjectWrapper,
} from '#proto/gen/saved_project_pb.js'

/** Gives a colour filter to one clip, or to all. */
export function updateFilter(
  project: VideoProjectWrapper,
  clipId: bigint | 'all',
  bean: FilterResourceBean,
): VideoProjectWrapper {
  const filter = filterModel(bean)
  return changed(project, {
    trackAssets: project.trackAssets.map((clip) =>
      clipId === 'all' || assetIdOf(clip) === clipId ? changed(clip, { filter }) : clip,
    ),
  })
}

/** Empty for the entry that takes the filter away. */
function filterModel({ id, name, resourcePath, sdkInfo }: FilterResourceBean): PMVideoFilterModel {
  if (!sdkInfo) return create(PMVideoFilterModelSchema)
  return create(PMVideoFilterModelSchema, {
    filterId: String(id),
    filterName: name ?? '',
    type: sdkInfo.filterType ?? 0,
    intensity: sdkInfo.intensity ?? 0,
    resourceFiles: [`${resourcePath}/${sdkInfo.resAlias}`],
  })
}
