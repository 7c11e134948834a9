import { withBase } from '#app/pages/video_editor/models/project_element.ts'
import { updateData } from '#app/pages/video_editor/utils/update_data.ts'
import { changed } from '#proto/changed.ts'
import type { PMVideoEffectModel, VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** The effect gets the new id, by which it is selected and deleted. */
export const addVideoEffect = (
  project: VideoProjectWrapper,
  effect: PMVideoEffectModel,
  newId: bigint,
): VideoProjectWrapper =>
  updateData(
    changed(project, {
      videoEffects: [...project.videoEffects, withBase(effect, { assetId: newId })],
    }),
  )
