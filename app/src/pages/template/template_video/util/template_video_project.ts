/** Makes a project for the engine from a template and the user's pictures. */

import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { isPhotoMovie } from '#app/pages/media/pick_model.ts'
import type { MvSetting } from '#app/pages/template/template_video/models/mv_setting.ts'
import {
  lengthOf,
  seenBefore,
  slotOverlays,
} from '#app/pages/template/template_video/util/slot_overlays.ts'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import { files } from '#platform/files.ts'
import { TrackAssetPositioningMethod } from '#proto/gen/engine/clip_pb.js'
import { YuvAlphaType } from '#proto/gen/engine/media_file_pb.js'
import {
  type PMVideoTrackAssetModelSchema,
  PMVideoTrackAssetType,
  type VideoProjectWrapper,
  VideoProjectWrapperSchema,
} from '#proto/gen/saved_project_pb.js'
import type { MvAssetModel } from '#proto/gen/template_pb.js'

type Clip = MessageInitShape<typeof PMVideoTrackAssetModelSchema>

export async function newTemplateProject(
  model: MvAssetModel,
  setting: MvSetting,
): Promise<VideoProjectWrapper> {
  const { resDir, realTime } = model
  const { video, tail, audio } = await filesOf(resDir, setting)
  const projectId = getRandomID()
  const tailDuration = isPhotoMovie(model) ? model.tailDuration : 0
  const ownFilm = { startTime: 0, duration: realTime - tailDuration }
  const rest = restOfLastClip(model)
  const duration = realTime + (rest?.base?.displayRange?.duration ?? 0)
  const whole = { startTime: 0, duration: realTime }

  return create(VideoProjectWrapperSchema, {
    projectId,
    videoType: 2,
    resDir,
    duration,
    videoWidth: setting.width ?? 720,
    videoHeight: setting.height ?? 1280,
    trackAssets: [
      {
        ...templateClip,
        base: { assetId: projectId, path: video, clipRange: ownFilm, displayRange: ownFilm },
        ...(setting.restoreAlpha && { alphaInfo: YuvAlphaType.LEFT_RIGHT }),
      },
      ...(isPhotoMovie(model) ? [tailClip(tail ?? video, projectId, model)] : []),
      ...(rest ? [rest] : []),
    ],
    audioAssets: audio
      ? [
          {
            base: { path: audio, clipRange: whole, displayRange: whole },
            audioId: String(projectId),
            type: 4,
            volume: 1,
            bindTrackId: projectId,
          },
        ]
      : [],
    animatedSubAssets: slotOverlays(model),
    aeEndTime: isPhotoMovie(model) ? duration - model.tailDuration + model.overlapTimeOfTail : 0,
  })
}

/** The template's film is silent; its sound is a separate file. */
const templateClip = {
  type: PMVideoTrackAssetType.TYPE_VIDEO,
  speed: 1,
  volume: 0,
  isCover: false,
  positioningMethod: TrackAssetPositioningMethod.TRACK_ASSET_POSITIONING_FILL,
  assetTransform: {},
}

/** The closing part of a photo movie, which lies over its last picture. */
function tailClip(path: string, assetId: bigint, { realTime, tailDuration }: MvAssetModel): Clip {
  return {
    ...templateClip,
    base: {
      assetId,
      path,
      clipRange: { startTime: 0, duration: tailDuration },
      // Longer than the film on purpose.
      displayRange: { startTime: realTime - tailDuration, duration: realTime },
    },
    alphaInfo: YuvAlphaType.LEFT_RIGHT,
  }
}

/** If the last slot takes clips of any length, the rest of its clip plays after the template. */
function restOfLastClip({ replaceableAssets }: MvAssetModel): Clip | undefined {
  const slot = replaceableAssets.at(-1)
  const time = slot?.visibleTime.at(-1)
  if (!slot?.timeAdapt || !time) return undefined
  const { path, clippedRange } =
    replaceableAssets.find(({ refId }) => refId === slot.refId)?.replaceFile ?? {}
  if (!path || !clippedRange) return undefined
  const seen = seenBefore(slot)
  const duration = lengthOf(clippedRange) - seen
  if (duration <= 0) return undefined
  return {
    type: PMVideoTrackAssetType.TYPE_VIDEO,
    speed: 1,
    volume: 1,
    isCover: false,
    base: {
      assetId: getRandomID(),
      path,
      clipRange: { startTime: clippedRange.startTime + seen, duration },
      displayRange: { startTime: time.endTime, duration },
    },
  }
}

/** Finds the files of a template. Tail and sound are undefined if it has none. */
async function filesOf(folder: string, { backgroundVideo, backgroundAudio }: MvSetting) {
  const find = async (name: string, otherName?: string | null) => {
    if (await files.exists(`${folder}/${name}`)) return `${folder}/${name}`
    const other = otherName && isInside(otherName) ? `${folder}/${otherName}` : undefined
    return other && (await files.exists(other)) ? other : undefined
  }
  const [video, tail, audio] = await Promise.all([
    find('templateVideo.mp4', backgroundVideo),
    find('tailVideo.mp4'),
    find('backgroundAudio.mp3', backgroundAudio),
  ])
  return { video: video ?? `${folder}/templateVideo.mp4`, tail, audio }
}

/**
 * Keeps file names from leading out of the folder: they come with the template, from the network.
 */
const isInside = (name: string) => name.split('/').every((part) => !/^\.*$/.test(part))
