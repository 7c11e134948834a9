import { create } from '@bufbuild/protobuf'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import {
  canAddAsset,
  maxDurationWithCurrentTime,
} from '#app/pages/video_editor/project/timeline_lookups.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { changeToSDKTimeRange } from '#app/pages/video_editor/project/video_editor_time.ts'
import {
  userTimeRange,
  type VideoEditorUserTimeRange,
} from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { changed } from '#proto/changed.ts'
import { PMVideoAssetModelSchema } from '#proto/gen/saved_element_pb.js'
import { PMVideoEffectModelSchema, type VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Seconds. An effect is shorter if there is less room. */
const kEffectLength = 3

interface VideoEffect {
  readonly name: string
  /** The folder of the effect's package. */
  readonly path: string
  readonly fillingMode: number
}

/**
 * Adds an effect, or replaces the one with the same id. Returns the same project if there is no
 * room.
 */
export function putVideoEffect(
  project: VideoProjectWrapper,
  assetId: bigint,
  time: VideoEditorUserTimeRange,
  { name, path, fillingMode }: VideoEffect,
): VideoProjectWrapper {
  const others = project.videoEffects.filter((effect) => assetIdOf(effect) !== assetId)
  if (!canAddAsset(project, time, others)) return project
  const room = maxDurationWithCurrentTime(time, others, project)
  const range = userTimeRange(time.start, Math.min(kEffectLength, room))
  const { start: startTime, duration } = changeToSDKTimeRange(range, project)
  const base = create(PMVideoAssetModelSchema, {
    assetId,
    path,
    displayRange: { startTime, duration },
    clipRange: { startTime: 0, duration: range.duration },
  })
  const effect = create(PMVideoEffectModelSchema, { base, name, fillingMode })
  return updateData(changed(project, { videoEffects: [...others, effect] }))
}
