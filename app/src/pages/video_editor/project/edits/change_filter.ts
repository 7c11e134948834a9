/*
 * Turns a chosen filter into the project's message and sets it on the clips that the caller's
 * predicate accepts. The predicate gets asset ids, so the same function serves one clip or all of
 * them. Other clips are passed on as the same objects, with the filter they had.
 */
import { create } from '@bufbuild/protobuf'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { changed } from '#proto/changed.ts'
import {
  type PMVideoFilterModel,
  PMVideoFilterModelSchema,
  type VideoProjectWrapper,
} from '#proto/gen/saved_project_pb.js'

interface Filter {
  readonly id: number | null
  readonly name: string | null
  /** The folder of the filter's file. */
  readonly resourcePath: string | null
  /** Null removes the filter. */
  readonly sdkInfo: {
    /**
     * Null is stored as 0, as it is for the intensity.
     */
    readonly filterType: number | null
    readonly intensity: number | null
    readonly resAlias: string | null
  } | null
}

/** Sets the colour filter of some clips, or of all. */
export function updateFilter(
  project: VideoProjectWrapper,
  isFor: (clipId: bigint) => boolean,
  chosen: Filter,
): VideoProjectWrapper {
  // Built once, before the loop, since it does not depend on the clip.
  const filter = filterModel(chosen)
  return changed(project, {
    trackAssets: project.trackAssets.map((clip) =>
      isFor(assetIdOf(clip)) ? changed(clip, { filter }) : clip,
    ),
  })
}

function filterModel({ id, name, resourcePath, sdkInfo }: Filter): PMVideoFilterModel {
  // An empty message overwrites the earlier filter completely; the id and name of the chosen entry
  // are not stored either.
  if (!sdkInfo) return create(PMVideoFilterModelSchema)
  // The folder and file name are joined into one path: `/filters` and `warm.png` give
  // `/filters/warm.png`.
  return create(PMVideoFilterModelSchema, {
    filterId: String(id),
    filterName: name ?? '',
    type: sdkInfo.filterType ?? 0,
    intensity: sdkInfo.intensity ?? 0,
    resourceFiles: [`${resourcePath}/${sdkInfo.resAlias}`],
  })
}
