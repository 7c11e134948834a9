/*
 * Turns one picked media file into a clip that uses the whole file at normal speed and volume. The
 * file is opened first, so an unreadable one rejects before any clip exists. The opened data stays
 * in the clip and also supplies a film's duration.
 */
import { create } from '@bufbuild/protobuf'
import { getRandomID, openTrackAsset } from '#packages/bq_video_render/index.ts'
import type { Media } from '#proto/gen/media_pb.js'
import {
  type PMVideoTrackAssetModel,
  PMVideoTrackAssetModelSchema,
  PMVideoTrackAssetType,
} from '#proto/gen/saved_project_pb.js'

const photoSeconds = 3

/** Makes a clip of the main track. Rejects if the media file cannot be read. */
export async function buildTrackAsset(media: Media): Promise<PMVideoTrackAssetModel> {
  const sdkTrackAsset = await openTrackAsset(media.path)
  const assetId = getRandomID()
  // A missing or zero probed duration falls back to that of the media, in milliseconds: 4500 gives
  // 4.5.
  const duration =
    media.type === 0
      ? photoSeconds
      : sdkTrackAsset.probedAssetFile?.duration || Number(media.duration) / 1000
  const whole = { startTime: 0, duration }
  return create(PMVideoTrackAssetModelSchema, {
    base: {
      assetId,
      path: media.path,
      clipRange: whole,
      displayRange: whole,
      fixClipRange: whole,
      duration,
    },
    type: clipTypes[media.type] ?? PMVideoTrackAssetType.TYPE_UNKNOWN,
    speed: 1,
    volume: 1,
    resourceId: String(assetId),
    trackWidth: media.width,
    trackHeight: media.height,
    sdkTrackAsset,
  })
}

/** Indexed by the types of picked media. */
const clipTypes = [PMVideoTrackAssetType.TYPE_IMAGE, PMVideoTrackAssetType.TYPE_VIDEO]
