/** Tells the app what a template wants to be filled with. */

import type { MessageInitShape } from '@bufbuild/protobuf'
import { readLayers, type TemplateLayer } from '#host/engine/templates/template_layers.ts'
import type { MvReplaceableAssetSchema } from '#proto/gen/template_pb.js'
import type { ParseMvDataResultSchema } from '#proto/gen/template_preview_pb.js'

/**
 * Reads the layout anew on each call and rejects if readLayers does. Each layer lands in exactly
 * one of the two lists, and both keep the z-order of the file.
 */
export async function templateSlots(
  folder: string,
): Promise<MessageInitShape<typeof ParseMvDataResultSchema>> {
  const { width, height, duration, layers } = await readLayers(folder)
  // Only a missing textId makes a layer a slot; an empty one still counts as a text.
  const described = (areTexts: boolean) =>
    layers
      .filter(({ textId }) => (textId !== undefined) === areTexts)
      .map((layer) => describe(layer, folder))
  return {
    width,
    height,
    totalTime: duration,
    replaceableAssets: described(false),
    unReplaceableFaceAssets: described(true),
  }
}

function describe(
  { refId, width, height, times, picture, textId, timeAdapt, requireFace }: TemplateLayer,
  folder: string,
): MessageInitShape<typeof MvReplaceableAssetSchema> {
  // Spreading false or undefined adds nothing, so flags that are not set are left out of the
  // message instead of being sent as false.
  return {
    refId,
    width,
    height,
    originFile: `${folder}/${picture}`,
    visibleTime: times.map(([startTime, endTime]) => ({ startTime, endTime })),
    ...(timeAdapt && { timeAdapt }),
    ...(requireFace && { extraRequirement: { requireFace } }),
    ...(textId !== undefined && { mvFeature: { mvText: { textId } } }),
  }
}
