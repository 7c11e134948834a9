/** Edits music, sound effects and recordings over the video, and the own sound of clips. */

import { create } from '@bufbuild/protobuf'
import type {
  AudioChangerBean,
  AudioVolumeBean,
  VideoNoiseBean,
  VideoVolumeBean,
} from '#app/pages/video_editor/project/editor_choices.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import {
  getAudioTypeList,
  maxDurationWithCurrentTime,
  soundTypeOf,
} from '#app/pages/video_editor/project/timeline_lookups.ts'
import type { VideoEditorTrackType } from '#app/pages/video_editor/project/track_display_key.ts'
import * as VideoEditorTimeTool from '#app/pages/video_editor/project/video_editor_time.ts'
import {
  userTimeRange,
  type VideoEditorSDKTimeRange,
} from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { getRandomID, openAudioAsset } from '#packages/bq_video_render/index.ts'
import { changed } from '#proto/changed.ts'
import type { Media } from '#proto/gen/media_pb.js'
import {
  type PMAudioFilterModel,
  PMAudioFilterModelSchema,
  type PMVideoAudioAssetModel,
  PMVideoAudioAssetModelSchema,
  type PMVideoTrackAssetModel,
  type VideoProjectWrapper,
} from '#proto/gen/saved_project_pb.js'

/**
 * Makes a sound that begins at `start` and ends with its file or the project; music also ends at
 * the next music. It is not added to the project yet. Rejects if the file cannot be read.
 */
export async function buildAudioAsset(
  project: VideoProjectWrapper,
  start: VideoEditorSDKTimeRange,
  media: Media,
  row: VideoEditorTrackType,
  options: {
    /** An AudioChangerType for a recording. */
    readonly changer?: number
    /** Seconds, in case the file does not tell its length. */
    readonly mediaDuration?: number
  } = {},
): Promise<PMVideoAudioAssetModel> {
  const sdkAudioAssets = await openAudioAsset(media.path)
  // The server, and some phones, tell whole seconds: the end of the sound would be missing.
  const probed = sdkAudioAssets.probedAssetFile?.duration
  const fileDuration = probed || options.mediaDuration || Number(media.duration)
  const id = getRandomID()
  const type = soundTypeOf(row)
  const isMusic = type === 1
  const userStart = VideoEditorTimeTool.changeToUserTimeRange(start, project)
  const neighbours = isMusic ? getAudioTypeList(project.audioAssets, row) : []
  const room = maxDurationWithCurrentTime(userStart, neighbours, project)
  const length = Math.min(room, fileDuration)
  const place = VideoEditorTimeTool.changeToSDKTimeRange(
    userTimeRange(userStart.start, length),
    project,
  )
  const clipRange = { startTime: 0, duration: length }
  return create(PMVideoAudioAssetModelSchema, {
    volume: isMusic ? 0.5 : 1,
    type,
    name: media.name,
    audioId: String(id),
    base: {
      assetId: id,
      duration: fileDuration,
      path: media.path,
      clipRange,
      displayRange: { startTime: start.start, duration: place.duration },
      fixClipRange: clipRange,
    },
    sdkAudioAssets,
    audiofilterModel: type === 3 ? { audioChangeType: BigInt(options.changer ?? 0) } : undefined,
  })
}

/** The placeholder on the timeline during a recording. It has no audio id yet. */
export function buildStartRecordAsset({ start }: VideoEditorSDKTimeRange): PMVideoAudioAssetModel {
  const clipRange = { startTime: 0, duration: 0 }
  return create(PMVideoAudioAssetModelSchema, {
    volume: 1,
    type: 3,
    name: '录音',
    base: {
      assetId: getRandomID(),
      duration: 0,
      clipRange,
      displayRange: { startTime: start, duration: 0 },
      fixClipRange: clipRange,
    },
  })
}

/** Sets the volume of music, sound effects and recordings. */
export const setMusicVolume = (
  project: VideoProjectWrapper,
  { assetId, volumeValue: volume }: AudioVolumeBean,
): VideoProjectWrapper =>
  changed(project, {
    audioAssets: project.audioAssets.map((sound) =>
      assetIdOf(sound) === assetId ? changed(sound, { volume }) : sound,
    ),
  })

export const setAudioVolume = (
  project: VideoProjectWrapper,
  { volume, ...choice }: VideoVolumeBean,
): VideoProjectWrapper => changeClips(project, choice, (clip) => changed(clip, { volume }))

export const setVideoEnableNoise = (
  project: VideoProjectWrapper,
  { enable, ...choice }: VideoNoiseBean,
): VideoProjectWrapper => changeFilters(project, choice, { enableDenoise: enable })

export const setVideoChange = (
  project: VideoProjectWrapper,
  { changerId, ...choice }: AudioChangerBean,
): VideoProjectWrapper => changeFilters(project, choice, { audioChangeType: BigInt(changerId) })

interface ClipChoice {
  readonly assetId: bigint
  readonly isAll: boolean
}

const changeFilters = (
  project: VideoProjectWrapper,
  choice: ClipChoice,
  values: Partial<Pick<PMAudioFilterModel, 'enableDenoise' | 'audioChangeType'>>,
) =>
  changeClips(project, choice, (clip) => {
    const filter = clip.audiofilterModel ?? create(PMAudioFilterModelSchema)
    return changed(clip, { audiofilterModel: changed(filter, values) })
  })

const changeClips = (
  project: VideoProjectWrapper,
  { assetId, isAll }: ClipChoice,
  change: (clip: PMVideoTrackAssetModel) => PMVideoTrackAssetModel,
): VideoProjectWrapper =>
  changed(project, {
    trackAssets: project.trackAssets.map((clip) =>
      isAll || assetIdOf(clip) === assetId ? change(clip) : clip,
    ),
  })
