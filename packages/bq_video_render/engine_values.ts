/** Values that the editing engine takes, filled in as it expects them. */

import { create } from '@bufbuild/protobuf'
import { getRandomID } from '#packages/bq_video_render/random_id.ts'
import {
  type AudioChangerType,
  type AudioEffectType,
  AudioFilterParamSchema,
} from '#proto/gen/engine/audio_pb.js'
import { RationalSchema, TimeRangeSchema } from '#proto/gen/engine/basics_pb.js'
import {
  type ColorFilterParam,
  ColorFilterParamSchema,
  SorrelBeautyFilterParamSchema,
} from '#proto/gen/engine/filters_pb.js'
import { InputFileOptionsSchema } from '#proto/gen/engine/media_file_pb.js'

/** Seconds. */
export const createTimeRange = (start: number, duration: number) =>
  create(TimeRangeSchema, { start, duration, id: getRandomID() })

/**
 * The fraction num/den in bigints, so callers write literals such as 20n; 20n over 1n stands for
 * 20. It is neither reduced here nor checked for a zero `den`.
 */
export const createRational = (num: bigint, den: bigint) => create(RationalSchema, { num, den })

/**
 * Each call draws a new id, so two filters with equal type, intensity and files are still
 * different elements to the engine. The intensity is passed on without a range check.
 */
export const createColorFilterParam = (
  type: ColorFilterParam['type'],
  intensity: number,
  resourceFiles: string[],
) => create(ColorFilterParamSchema, { type, intensity, id: getRandomID(), resourceFiles })

/**
 * Unlike the colour filter, this one gets no id here. `enableAgc` is fixed to false, so callers
 * choose only the voice change, the effect and the noise reduction.
 */
export const createAudioFilterParam = (
  audioChangeType: AudioChangerType,
  audioEffectType: AudioEffectType,
  enableDenoise: boolean,
) =>
  create(AudioFilterParamSchema, {
    audioChangeType,
    audioEffectType,
    enableDenoise,
    enableAgc: false,
  })

/** `deforms`: the strength of each change of the face, by its mode. */
export const createSorrelBeautyFilterParam = (
  brightIntensity: number,
  softenIntensity: number,
  deforms: ReadonlyMap<number, number>,
) =>
  create(SorrelBeautyFilterParamSchema, {
    brightIntensity,
    softenIntensity,
    deformParams: Object.fromEntries(
      Array.from(deforms, ([mode, intensity]) => [mode, { mode, intensity }]),
    ),
  })

/** 20 frames a second. */
export const createDefaultBfrOptions = () =>
  create(InputFileOptionsSchema, { frameRate: createRational(20n, 1n) })
