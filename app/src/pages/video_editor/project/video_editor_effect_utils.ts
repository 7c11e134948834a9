/** Lets the engine prepare video effects from their downloaded folders. */

import { create } from '@bufbuild/protobuf'
import { videoEditorChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { files } from '#platform/files.ts'
import {
  AE2EffectFillingMode,
  type AE2EffectTimeline,
  AE2EffectTimelineSchema,
} from '#proto/gen/engine/effects_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Sends the project's effects to the engine, and returns them as the engine has prepared them. */
export async function syncVideoEffects({
  videoEffects,
  videoWidth,
  videoHeight,
}: VideoProjectWrapper): Promise<AE2EffectTimeline> {
  await videoEditorChannelApi.clearAllAE2EffectOnMainTrack()
  for (const { base, fillingMode } of videoEffects) {
    const folder = base?.path ?? ''
    const assetDir = await getAE2AssetDir(videoWidth / videoHeight, folder)
    await videoEditorChannelApi.applyAE2EffectOnMainTrackBySettings({
      displayRange: {
        start: base?.displayRange?.startTime ?? 0,
        duration: base?.displayRange?.duration ?? 0,
      },
      configFile: `${folder}/ScriptResource`,
      ...(assetDir && { assetDir }),
      ...(fillingMode in AE2EffectFillingMode && { fillingMode }),
    })
  }
  return videoEffects.length > 0
    ? videoEditorChannelApi.getAe2Effects()
    : create(AE2EffectTimelineSchema)
}

/** The possible subfolders of an effect, and the aspect ratios that they are for. */
const shapes = [
  ['1x1', 1],
  ['3x4', 3 / 4],
  ['4x3', 4 / 3],
  ['9x16', 9 / 16],
  ['16x9', 16 / 9],
] as const

/** The folder with the nearest aspect ratio; undefined if there is none. */
export async function getAE2AssetDir(ratio: number, folder: string): Promise<string | undefined> {
  const names = new Set(await files.list(folder))
  let closest: string | undefined
  let distance = Number.POSITIVE_INFINITY
  for (const [name, shape] of shapes) {
    if (names.has(name) && Math.abs(shape - ratio) < distance) {
      closest = `${folder}/${name}`
      distance = Math.abs(shape - ratio)
    }
  }
  return closest
}
