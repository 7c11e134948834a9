import { create, equals } from '@bufbuild/protobuf'
import type { FilterResourceBean } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { assetIdOf, findById } from '#app/pages/video_editor/project/project_element.ts'
import { changed } from '#proto/changed.ts'
import {
  type PMVideoFilterModel,
  PMVideoFilterModelSchema,
  type PMVideoTrackAssetModel,
  type VideoProjectWrapper,
} from '#proto/gen/saved_project_pb.js'

/** Gives a colour filter to one clip, or to all. */
export function updateFilter(
  project: VideoProjectWrapper,
  clipId: bigint | 'all',
  bean: FilterResourceBean,
): VideoProjectWrapper {
  const filter = filterModel(bean)
  return withFilters(project, (clip) =>
    clipId === 'all' || assetIdOf(clip) === clipId ? filter : clip.filter,
  )
}

/** Gives the clips that are still there the filters of an earlier project. */
export const restoreFilters = (
  project: VideoProjectWrapper,
  before: VideoProjectWrapper,
): VideoProjectWrapper =>
  withFilters(project, (clip) => (findById(before.trackAssets, assetIdOf(clip)) ?? clip).filter)

const noColours = create(PMVideoFilterModelSchema)

/** Gives back the very same project where all clips have these filters already. */
function withFilters(
  project: VideoProjectWrapper,
  filterOf: (clip: PMVideoTrackAssetModel) => PMVideoFilterModel | undefined,
): VideoProjectWrapper {
  const trackAssets = project.trackAssets.map((clip) => {
    const filter = filterOf(clip) ?? noColours
    const isSame = equals(PMVideoFilterModelSchema, clip.filter ?? noColours, filter)
    return isSame ? clip : changed(clip, { filter })
  })
  const isSame = trackAssets.every((clip, index) => clip === project.trackAssets[index])
  return isSame ? project : changed(project, { trackAssets })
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
