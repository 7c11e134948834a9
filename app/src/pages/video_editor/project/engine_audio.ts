/** Converts sounds over the video for the engine. */

import { create } from '@bufbuild/protobuf'
import { displayRangeInVideo } from '#app/pages/video_editor/project/bound_element.ts'
import { createAudioFilterParam, createTimeRange } from '#packages/bq_video_render/index.ts'
import { changed } from '#proto/changed.ts'
import {
  type AudioAsset,
  AudioAssetSchema,
  AudioChangerType,
  AudioEffectType,
  type AudioFilterParam,
} from '#proto/gen/engine/audio_pb.js'
import type {
  PMAudioFilterModel,
  PMVideoAudioAssetModel,
  VideoProjectWrapper,
} from '#proto/gen/saved_project_pb.js'

/**
 * Writes the element's values over an existing engine sound, so that fields not set here carry
 * over. The previous sound comes first, then the one stored in the element, and an empty one if
 * there is neither.
 */
export function engineAudio(
  element: PMVideoAudioAssetModel,
  previous: AudioAsset | undefined,
  project: VideoProjectWrapper,
): AudioAsset {
  const { base, audiofilterModel, sdkAudioAssets: opened } = element
  // The place comes from displayRangeInVideo, while the clipped range below is the element's own.
  const { startTime, duration } = displayRangeInVideo(element, project)
  return changed(previous ?? opened ?? create(AudioAssetSchema), {
    assetPath: base?.path ?? '',
    assetId: base?.assetId ?? 0n,
    audioFilterParam: audiofilterModel && engineAudioFilter(audiofilterModel),
    clippedRange: createTimeRange(base?.clipRange?.startTime ?? 0, base?.clipRange?.duration ?? 0),
    displayRange: createTimeRange(startTime, duration),
    volume: element.volume,
  })
}

/** Leaves out voices and effects that the engine does not have. */
export function engineAudioFilter(
  { audioChangeType, audioEffectType, enableDenoise }: PMAudioFilterModel,
  denoise: Partial<Pick<AudioFilterParam, 'noiseLevel' | 'qualityLevel'>> = {},
): AudioFilterParam {
  // A numeric enum has its values as keys, so `in` tells whether the engine knows the number. Text
  // that is no number becomes NaN, matches no key and ends as NONE.
  const changer = Number(audioChangeType)
  const effect = Number(audioEffectType)
  const filter = createAudioFilterParam(
    changer in AudioChangerType ? changer : AudioChangerType.AUDIO_CHANGER_NONE,
    effect in AudioEffectType ? effect : AudioEffectType.AUDIO_EFFECT_NONE,
    enableDenoise,
  )
  // The levels in `denoise` count only while noise reduction is on; otherwise they are ignored.
  return enableDenoise ? changed(filter, denoise) : filter
}
