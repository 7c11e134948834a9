/*
 * Points the files that a stored project names to where they are now, before the project is used
 * again. All lookups run side by side, and what they find is merged into a changed copy; an
 * element whose path still holds is passed on as the same object. Clips, sounds, effects and the
 * cover differ only in where they are searched for and in what happens when nothing is found.
 */
import { create } from '@bufbuild/protobuf'
import {
  assetsToAbsolutePath,
  fileFinder,
  findEffect,
  VideoEditorResType,
} from '#app/pages/media/video_editor_res_utils.ts'
import {
  assetIdOf,
  type ProjectElement,
  withBase,
} from '#app/pages/video_editor/project/project_element.ts'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import { once } from '#platform/once.ts'
import { changed } from '#proto/changed.ts'
import {
  PMVideoCoverModelSchema,
  type PMVideoEffectModel,
  type VideoProjectWrapper,
} from '#proto/gen/saved_project_pb.js'

const { Track, Music } = VideoEditorResType

/**
 * Updates the paths of a stored project's files. Lost clips are replaced by a picture; lost sounds,
 * effects and covers are left out.
 */
export async function withFoundMedia(project: VideoProjectWrapper): Promise<VideoProjectWrapper> {
  const { projectId, coverModel, videoWidth, videoHeight } = project
  const find = fileFinder()
  // Looked up only when a clip is missing. A project of 1920 × 1080 gets
  // `video_editor_lost_2.webp`; an upright or square one gets `video_editor_lost_1.webp`.
  const lostPicture = once(() =>
    assetsToAbsolutePath(
      videoHeight < videoWidth ? 'video_editor_lost_2.webp' : 'video_editor_lost_1.webp',
    ),
  )

  const [trackAssets, audioAssets, videoEffects, coverPath] = await Promise.all([
    Promise.all(
      project.trackAssets.map(async (clip) => {
        // A clip without a base is searched for under an empty path instead of failing here.
        const path = await find(clip.base?.path ?? '', Track, projectId)
        return moved(clip, path ?? (await lostPicture()))
      }),
    ),
    ofThoseFound(project.audioAssets, (sound) =>
      find(sound.base?.path ?? '', sound.type === 3 ? Track : Music, projectId),
    ),
    ofThoseFound(project.videoEffects, ({ base }) => findEffect(base?.path ?? '')),
    find(coverModel?.base?.path ?? '', Track, projectId),
  ])
  return changed(project, {
    trackAssets,
    audioAssets,
    videoEffects: videoEffects.map(named),
    coverModel:
      coverModel && coverPath ? moved(coverModel, coverPath) : create(PMVideoCoverModelSchema),
  })
}

/**
 * Gives an id to effects of earlier versions, which had none: it is needed to select and delete
 * them.
 */
const named = (effect: PMVideoEffectModel) =>
  assetIdOf(effect) === 0n ? withBase(effect, { assetId: getRandomID() }) : effect

const moved = <Element extends ProjectElement>(element: Element, path: string) =>
  element.base?.path === path ? element : withBase(element, { path })

/**
 * Keeps the order of the elements: `paths[index]` belongs to `elements[index]`, and an empty array
 * from `flatMap` drops the element. One rejected search rejects the whole call.
 */
async function ofThoseFound<Element extends ProjectElement>(
  elements: readonly Element[],
  find: (element: Element) => Promise<string | undefined>,
): Promise<Element[]> {
  const paths = await Promise.all(elements.map(find))
  return elements.flatMap((element, index) => {
    const path = paths[index]
    return path === undefined ? [] : [moved(element, path)]
  })
}
