/** Converts clips of the main track for the engine. */

import { create } from '@bufbuild/protobuf'
import { engineAudioFilter } from '#app/pages/video_editor/project/engine_audio.ts'
import {
  createColorFilterParam,
  createSorrelBeautyFilterParam,
  createTimeRange,
} from '#packages/bq_video_render/index.ts'
import { changed } from '#proto/changed.ts'
import { AssetTransformSchema } from '#proto/gen/engine/basics_pb.js'
import { type TrackAsset, TrackAssetSchema } from '#proto/gen/engine/clip_pb.js'
import { ColorFilterType, SorrelFaceMagicParamSchema } from '#proto/gen/engine/filters_pb.js'
import { BlurType, PaddingAreaOptionsSchema } from '#proto/gen/engine/frame_fill_pb.js'
import { type PMVideoTrackAssetModel, PMVideoTrackAssetType } from '#proto/gen/saved_project_pb.js'

/** The converted clips, by their originals. */
const engineClips = new WeakMap<PMVideoTrackAssetModel, TrackAsset>()

/**
 * Converts a clip, unless that has been done before. Fields of `previous`, the engine's clip until
 * now, that the app does not know, such as flags of other versions, are kept.
 */
export function engineClip(
  clip: PMVideoTrackAssetModel,
  previous: TrackAsset | undefined,
): TrackAsset {
  // The key is the clip object itself, so an edit has to yield a new clip object. A clip that was
  // changed in place would still find its old conversion here.
  const known = engineClips.get(clip)
  // The stored result counts only if it is the very object that the engine project holds now.
  // After a project was loaded anew, or with no `previous`, the clip is converted again, since
  // `previous` may carry fields that the stored one lacks.
  if (known && known === previous) return known
  const made = makeClip(clip, previous)
  engineClips.set(clip, made)
  return made
}

function makeClip(clip: PMVideoTrackAssetModel, previous: TrackAsset | undefined): TrackAsset {
  const { base, sdkTrackAsset: opened, filter, audiofilterModel, faceMagics } = clip
  const path = base?.path ?? ''
  // A key given as undefined clears that field, so a transition or beauty filter that was reset
  // disappears. The two spreads at the end leave their keys out instead: without a filter or face
  // magics, the value of the asset underneath stays. The probed file is taken over only from an
  // asset with the same path, or else cleared, because it describes one particular file.
  return changed(previous ?? opened ?? create(TrackAssetSchema), {
    assetPath: path,
    // A clip may have got another file, as when its own is lost.
    probedAssetFile: [opened, previous].find((asset) => asset?.assetPath === path)?.probedAssetFile,
    assetId: base?.assetId ?? 0n,
    clippedRange: createTimeRange(base?.clipRange?.startTime ?? 0, base?.clipRange?.duration ?? 0),
    assetSpeed: clip.speed,
    rotationDeg: clip.rotation,
    volume: clip.volume,
    alphaInfo: clip.alphaInfo,
    isReversed: clip.type === PMVideoTrackAssetType.TYPE_VIDEO && clip.reverse,
    audioFilterParam: audiofilterModel && engineAudioFilter(audiofilterModel, clipDenoise),
    sorrelBeautyFilterParam: beautyOf(clip),
    transitionParam: clip.transitionParam,
    positioningMethod: clip.positioningMethod,
    assetTransform: transformOf(clip),
    paddingAreaOptions: paddingOf(clip),
    ...(filter && {
      colorFilter: createColorFilterParam(
        filter.type in ColorFilterType ? filter.type : ColorFilterType.COLOR_FILTER_NONE,
        filter.intensity,
        filter.resourceFiles,
      ),
    }),
    ...(faceMagics.length > 0 && { moreSorrelFaceMagicParams: faceMagicsOf(clip) }),
  })
}

/**
 * Handed to `engineAudioFilter` along with the audio filter of each clip that has one.
 */
const clipDenoise = { noiseLevel: -10, qualityLevel: 4 }

/**
 * Undefined makes `makeClip` clear the engine's beauty filter.
 */
function beautyOf({ beauty }: PMVideoTrackAssetModel) {
  if (!beauty) return undefined
  // If a mode occurs twice, the later intensity wins.
  const deforms = new Map(beauty.deforms.map(({ mode, intensity }) => [Number(mode), intensity]))
  return changed(createSorrelBeautyFilterParam(beauty.bright, beauty.soften, deforms), {
    forceEnable: true,
    closeDeformGradient: true,
  })
}

/** The app leaves anchor and flips as they are. */
function transformOf({ assetTransform }: PMVideoTrackAssetModel) {
  // Positions and scales are percentages here: 50 and 50 is the middle of the frame, 100 the full
  // size.
  if (!assetTransform) {
    const centre = { positionX: 50, positionY: 50, scaleX: 100, scaleY: 100 }
    return create(AssetTransformSchema, { ...centre, rotate: 0, opacity: 0 })
  }
  const { positionX, positionY, scaleX, scaleY, rotate, opacity } = assetTransform
  // Builds a new message from these six fields alone, so any other field of the saved transform
  // does not reach the engine.
  return create(AssetTransformSchema, { positionX, positionY, scaleX, scaleY, rotate, opacity })
}

/** Fills the free part of the frame with the same picture, blurred and darkened. */
function paddingOf({ paddingAreaOptions }: PMVideoTrackAssetModel) {
  // Saved options keep their own blur settings; the defaults below are not mixed into them.
  if (paddingAreaOptions) return changed(paddingAreaOptions, { useCurrentFrame: true })
  return create(PaddingAreaOptionsSchema, {
    useCurrentFrame: true,
    currentFrameBlurOptions: {
      type: BlurType.GAUSSIAN,
      gaussianBlurRadius: 0.025,
      blackAlpha: 0.5,
    },
  })
}

function faceMagicsOf({ base, faceMagics }: PMVideoTrackAssetModel) {
  return faceMagics.map(({ displayRange, assetPath, indexFilePath, indexFile720Path }) => {
    const { startTime = 0, duration = 0 } = displayRange ?? {}
    // The start is counted from the clip's own start in its file: a display range from 5 in a clip
    // that uses its file from 2 gives 3.
    return create(SorrelFaceMagicParamSchema, {
      trackAssetTimeRange: {
        start: startTime - (base?.clipRange?.startTime ?? 0),
        duration: duration - startTime,
      },
      assetDir: assetPath,
      indexFile: indexFilePath,
      ...(indexFile720Path && { indexFile720: indexFile720Path }),
    })
  })
}
