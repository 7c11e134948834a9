/** Makes the photo of a slot, from a photo or from the first picture that a film shows there. */

import { canvasFor } from '#host/engine/media/canvas.ts'
import { slotSize } from '#host/engine/media/slot_geometry.ts'
import { drawInSlot, pictureAt, uprightSize } from '#host/engine/media/slot_picture.ts'
import type { MakeSlotFile } from '#host/engine/transcode/slot_file.ts'
import { files } from '#platform/files.ts'

export const slotPhoto: MakeSlotFile = async (item, { signal }) => {
  const picture = await pictureAt(item.path, item.timeStamp)
  const context = canvasFor(slotSize(item, uprightSize(picture)))
  drawInSlot(context, picture, item)
  picture.close()
  signal.throwIfAborted()
  await savePhoto(item.targetPath, context.canvas)
  const { width, height } = context.canvas
  return { width, height, length: item.reqDuration }
}

/** The ending of the name decides the format. */
export async function savePhoto(path: string, canvas: OffscreenCanvas): Promise<void> {
  const type = /\.png$/i.test(path) ? 'image/png' : 'image/jpeg'
  const photo = await canvas.convertToBlob({ type, quality: 0.95 })
  await files.write(path, new Uint8Array(await photo.arrayBuffer()))
}
