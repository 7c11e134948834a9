/** Creates projects, opens their media files, and updates the engine's view of them. */

import { create } from '@bufbuild/protobuf'
import { videoEditorChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import {
  addProduceExceptionLog,
  reportFailure,
} from '#app/logger/produce_report/produce_report_util.ts'
import { deleteAllRes, saveMediaToApp } from '#app/pages/media/video_editor_res_utils.ts'
import { withEngineProject } from '#app/pages/video_editor/project/engine_project.ts'
import { syncVideoEffects } from '#app/pages/video_editor/project/video_editor_effect_utils.ts'
import { buildTrackAsset } from '#app/pages/video_editor/project/video_editor_track_utils.ts'
import {
  getRandomID,
  openAnimatedSubAsset,
  openAudioAsset,
  openSubAsset,
  openTrackAsset,
} from '#packages/bq_video_render/index.ts'
import { changed } from '#proto/changed.ts'
import { withEncodedLists } from '#proto/encoded_lists.ts'
import { AE2EffectTimelineSchema } from '#proto/gen/engine/effects_pb.js'
import type { ProbedFile } from '#proto/gen/engine/media_file_pb.js'
import type { Media } from '#proto/gen/media_pb.js'
import type { PMVideoAssetModel } from '#proto/gen/saved_element_pb.js'
import {
  PMVideoEditMode,
  type VideoProjectWrapper,
  VideoProjectWrapperSchema,
} from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

/** The size of an upright film in pixels; a lying one is turned. */
export const kFilmSize = { width: 720, height: 1280 }

/**
 * Creates a project. Rejects if a file cannot be copied or read, and leaves no files behind then.
 */
export async function newVideoProject(
  pickedMedia: readonly Media[],
  projectId = getRandomID(),
): Promise<VideoProjectWrapper> {
  const empty = create(VideoProjectWrapperSchema, {
    projectId,
    state: 0,
    videoMode: PMVideoEditMode.NONE_MODE,
    videoWidth: kFilmSize.width,
    videoHeight: kFilmSize.height,
    createTime: BigInt(Date.now()),
    isAssetTransformApplyAll: true,
    isAssetAudioFilterApplyAll: true,
    isPitchShifts: true,
  })
  // Clears the effects of the last project while the files are being opened.
  unawaited(engineEffects(empty), "clearing the last project's effects")
  try {
    const medias = await saveMediaToApp(pickedMedia, projectId)
    const trackAssets = await Promise.all(medias.map(buildTrackAsset))
    return withEngineProject(changed(empty, { trackAssets }), create(AE2EffectTimelineSchema))
  } catch (error) {
    reportFailure('VideoEditorProjectUtils', 'newVideoProject', error)
    unawaited(deleteAllRes(projectId), 'deleting a project that could not be made')
    throw error
  }
}

/** Milliseconds. The engine answers at once and draws later; it takes longer only if it hangs. */
const kEnginePatience = 30_000

/** Sends a project to the engine, after its engine view has been rebuilt. */
export function sendToEngine(project: VideoProjectWrapper): Promise<unknown> {
  const message = withEncodedLists(VideoProjectWrapperSchema, project)
  return withTimeout(videoEditorChannelApi.updateVideoProject(message), kEnginePatience)
}

/** Rebuilds the engine's view of the project. */
export async function syncSDKVideoProject(
  project: VideoProjectWrapper,
): Promise<VideoProjectWrapper> {
  return withEngineProject(project, await engineEffects(project))
}

/** The effects as the engine has prepared them. If it refuses, they stay unchanged. */
const engineEffects = (project: VideoProjectWrapper) =>
  withTimeout(syncVideoEffects(project), kEnginePatience).catch((error) => {
    addProduceExceptionLog('VideoEditorEffectUtils', 'syncVideoEffects', String(error))
    return project.videoEditorProject?.ae2Effects
  })

/** Opens the media files of all elements, to get the data that the engine needs. */
export async function openAllAssets(project: VideoProjectWrapper): Promise<VideoProjectWrapper> {
  const [trackAssets, audioAssets, subtitleAssets, animatedSubAssets] = await Promise.all([
    forEach(project.trackAssets, async (clip) =>
      changed(clip, { sdkTrackAsset: await opened(clip, clip.sdkTrackAsset, openTrackAsset) }),
    ),
    forEach(project.audioAssets, async (audio) =>
      changed(audio, { sdkAudioAssets: await opened(audio, audio.sdkAudioAssets, openAudioAsset) }),
    ),
    forEach(project.subtitleAssets, async (subtitle) =>
      changed(subtitle, {
        sdkSubAsset: await opened(subtitle, subtitle.sdkSubAsset, openSubAsset),
      }),
    ),
    forEach(project.animatedSubAssets, async (overlay) =>
      changed(overlay, {
        sdkAnimatedSubAsset: await opened(
          overlay,
          overlay.sdkAnimatedSubAsset,
          openAnimatedSubAsset,
        ),
      }),
    ),
  ])
  return changed(project, { trackAssets, audioAssets, subtitleAssets, animatedSubAssets })
}

const forEach = <Element>(elements: Element[], open: (element: Element) => Promise<Element>) =>
  Promise.all(elements.map(open))

interface EngineAsset {
  readonly assetPath: string
  readonly probedAssetFile?: ProbedFile | undefined
}

/** Reuses the data of a file that is open already, since a file never changes under its path. */
async function opened<Asset extends EngineAsset>(
  { base }: { readonly base?: PMVideoAssetModel | undefined },
  before: Asset | undefined,
  open: (path: string) => Promise<Asset>,
): Promise<Asset | undefined> {
  const path = base?.path
  // Subtitles have no picture until they are first exported.
  if (!path || (before?.assetPath === path && before.probedAssetFile)) return before
  return open(path)
}

/** Sets the output size, in pixels. */
export const setVideoProgectOutSize = (
  project: VideoProjectWrapper,
  videoWidth: number,
  videoHeight: number,
): VideoProjectWrapper =>
  changed(project, {
    videoWidth,
    videoHeight,
    videoEditorProject:
      project.videoEditorProject &&
      changed(project.videoEditorProject, {
        projectOutputWidth: videoWidth,
        projectOutputHeight: videoHeight,
      }),
  })

/** An encoded frame of the project in the engine, at that engine time. */
export async function getVideoThumbnail(
  width: number,
  height: number,
  time: number,
): Promise<Uint8Array> {
  return (await videoEditorChannelApi.getVideoThumbnail({ width, height, time })).image
}
