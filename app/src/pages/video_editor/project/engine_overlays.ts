/** Converts subtitles, stickers and animated overlays for the engine. */

import { create } from '@bufbuild/protobuf'
import { displayRangeInVideo } from '#app/pages/video_editor/project/bound_element.ts'
import {
  createDefaultBfrOptions,
  createRational,
  createTimeRange,
} from '#packages/bq_video_render/index.ts'
import { changed } from '#proto/changed.ts'
import {
  type TimeMapKeyFrame,
  type TimeMapParams,
  TimeMapParamsSchema,
  type TimeRange,
} from '#proto/gen/engine/basics_pb.js'
import type { InputFileOptions } from '#proto/gen/engine/media_file_pb.js'
import {
  type AnimatedSubAsset,
  AnimatedSubAssetSchema,
  type SubAsset,
  type SubAssetAnimationKeyFrame,
  SubAssetAnimationKeyFrameSchema,
  SubAssetSchema,
} from '#proto/gen/engine/overlays_pb.js'
import type {
  PMVideoAnimatedSubAssetModel,
  PMVideoSubAssetAnimationKeyFrame,
  PMVideoSubtitleAssetModel,
} from '#proto/gen/saved_overlays_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { createIdentityTransform } from '#proto/identity_transform.ts'
import { isPtsInsideTimeRange } from '#proto/time_range.ts'

/** `previous` is used only if the subtitle has not been opened, whose own asset would be newer. */
export function engineSubtitle(
  subtitle: PMVideoSubtitleAssetModel,
  previous: SubAsset | undefined,
  project: VideoProjectWrapper,
): SubAsset {
  const { base, sdkSubAsset: opened } = subtitle
  // A subtitle bound to a clip follows it. If the clip is shown from 10 and uses its file from 2,
  // a subtitle stored at 5 starts at 10 + 5 - 2 = 13. If no clip has the bound id, it stays at 5.
  const { startTime, duration } = displayRangeInVideo(subtitle, project)
  // The order differs from that of clips, where `previous` comes before the opened asset. The
  // transform flag is taken from the opened asset alone, so when `previous` is the starting point,
  // its flag is cleared.
  return changed(opened ?? previous ?? create(SubAssetSchema), {
    assetPath: base?.path ?? '',
    assetId: base?.assetId ?? 0n,
    displayRange: createTimeRange(startTime, duration),
    hiddenInPreview: subtitle.isHideInPreview,
    assetTransformFlag: opened?.assetTransformFlag,
  })
}

export function engineAnimatedOverlay(
  overlay: PMVideoAnimatedSubAssetModel,
  previous: AnimatedSubAsset | undefined,
  project: VideoProjectWrapper,
): AnimatedSubAsset {
  const { base, sdkAnimatedSubAsset: opened, fileDecodeOptions, imageSlices, cropOptions } = overlay
  const { startTime, duration } = displayRangeInVideo(overlay, project)
  // The same range serves as the display range and as the window of the time map, so both count
  // from one start. It is already in video time, after any shift by the bound clip.
  const displayRange = createTimeRange(startTime, duration)
  const { clipRange } = base ?? {}
  // The first group of fields overwrites whatever the engine asset held. The spreads at the end do
  // so only if the overlay has a value: without slices, crop options, decode options or a clip
  // range, those of the asset underneath stay.
  return changed(opened ?? previous ?? create(AnimatedSubAssetSchema), {
    dataId: overlay.dataId,
    displayRange,
    keyFrames: overlay.keyFrames.map(engineKeyFrame),
    externalAssetId: overlay.externalAssetId,
    outputWidth: overlay.outputWidth,
    outputHeight: overlay.outputHeight,
    renderType: overlay.renderType,
    alphaInfo: overlay.alphaInfo,
    fileType: overlay.fileType,
    notRenderInThumbnail: overlay.notRenderInThumbnail,
    timeMap: timeMapWithin(displayRange, overlay.tms),
    ...(fileDecodeOptions && { fileDecodeOptions: decodeOptions(fileDecodeOptions) }),
    ...(imageSlices.length > 0 && { imageSlices }),
    ...(cropOptions && { cropOptions }),
    ...(clipRange && { clippedRange: createTimeRange(clipRange.startTime, clipRange.duration) }),
  })
}

/** The app leaves anchor and flips as they are. */
function engineKeyFrame(frame: PMVideoSubAssetAnimationKeyFrame): SubAssetAnimationKeyFrame {
  const { duration, timing, assetTransform } = frame
  // A frame without a transform gets 0 for all six fields, scales included, and not the values of
  // the identity transform. That one only supplies the fields which are not named below.
  const { positionX = 0, positionY = 0, scaleX = 0, scaleY = 0 } = assetTransform ?? {}
  const { opacity = 0, rotate = 0 } = assetTransform ?? {}
  return create(SubAssetAnimationKeyFrameSchema, {
    duration,
    timing,
    assetTransformation: changed(createIdentityTransform(), {
      positionX,
      positionY,
      scaleX,
      scaleY,
      opacity,
      rotate,
    }),
  })
}

/** The engine's default options, with the frame rate of the overlay. */
function decodeOptions({ frameRate }: InputFileOptions): InputFileOptions {
  // Of the overlay's own options only the frame rate is read. If it has none, the default rate
  // stays.
  const options = createDefaultBfrOptions()
  return frameRate
    ? changed(options, { frameRate: createRational(frameRate.num, frameRate.den) })
    : options
}

/** The key frames within the range, counted from its start. */
function timeMapWithin(
  { start, duration }: TimeRange,
  keyFrames: readonly TimeMapKeyFrame[],
): TimeMapParams {
  // Stands in for handles that a key frame lacks, so that each one sent to the engine has both.
  const noHandle = { x: 0, y: 0 }
  // Frames are filtered before they are shifted, since both the range and their original times are
  // in video time. With a range from 13 to 16, frames at 12 and 17 are dropped and the one at 13.5
  // becomes 0.5. Mapped times belong to the other side of the map and are not shifted.
  return create(TimeMapParamsSchema, {
    keyFrames: keyFrames
      .filter((frame) => isPtsInsideTimeRange(start, duration, frame.originalTrackAssetPts))
      .map((frame) => ({
        originalTrackAssetPts: frame.originalTrackAssetPts - start,
        mappedTrackAssetPts: frame.mappedTrackAssetPts,
        isHold: frame.isHold,
        lastBazierOut: frame.lastBazierOut ?? noHandle,
        nextBazierIn: frame.nextBazierIn ?? noHandle,
      })),
  })
}
