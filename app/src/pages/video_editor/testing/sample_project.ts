/** Makes small projects for tests, with the values that `updateData` derives from their clips. */

import { create } from '@bufbuild/protobuf'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import type { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import { type VideoProjectWrapper, VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'

interface SampleClip {
  readonly seconds: number
  readonly speed?: number
  /** The transition after the clip. */
  readonly transition?: VideoTransitionType
}

/** Start and length, in seconds of engine time and of user time alike. */
type Place = readonly [start: number, duration: number]

interface Overlays {
  readonly music?: readonly Place[]
  readonly recordings?: readonly Place[]
  readonly subtitles?: readonly Place[]
  readonly effects?: readonly Place[]
}

/**
 * The ids of clips are 1, 2, …; those of music start at 101, recordings at 201, subtitles at 301,
 * effects at 401.
 */
export function sampleProject(
  clips: readonly SampleClip[],
  { music = [], recordings = [], subtitles = [], effects = [] }: Overlays = {},
): VideoProjectWrapper {
  return updateData(
    create(VideoProjectWrapperSchema, {
      projectId: 1n,
      videoWidth: 720,
      videoHeight: 1280,
      isPitchShifts: true,
      trackAssets: clips.map(({ seconds, speed = 1, transition }, index) => ({
        base: { assetId: BigInt(index + 1), clipRange: { startTime: 0, duration: seconds } },
        speed,
        transitionParam: transition ? { type: transition, duration: 0.7 } : undefined,
      })),
      audioAssets: [
        ...elements(101, music).map((element) => ({ ...element, type: 1 })),
        ...elements(201, recordings).map((element) => ({ ...element, type: 3 })),
      ],
      subtitleAssets: elements(301, subtitles),
      videoEffects: elements(401, effects),
    }),
  )
}

const elements = (firstId: number, places: readonly Place[]) =>
  places.map(([startTime, duration], index) => ({
    base: {
      assetId: BigInt(firstId + index),
      clipRange: { startTime: 0, duration },
      displayRange: { startTime, duration },
    },
  }))
