/** Copies a photo or video that is wanted unchanged, without transcoding it. */

import { filmDuration, probeSize } from '#host/engine/media/media_probe.ts'
import { newPart } from '#host/engine/media/new_file.ts'
import { photoEnding, readSmallBitmap } from '#host/engine/media/photo_file.ts'
import { slotSize } from '#host/engine/media/slot_geometry.ts'
import type { SlotFile } from '#host/engine/transcode/slot_file.ts'
import { files } from '#platform/files.ts'
import type { TransCodeCropInfo } from '#proto/gen/transcode_pb.js'
import type { Size } from '#proto/size.ts'

/** Null where it must be transcoded: another size, part or format is asked for. */
export async function copyWhole(
  item: TransCodeCropInfo,
  signal: AbortSignal,
): Promise<SlotFile | null> {
  const { path, targetPath } = item
  if (!isWhole(item)) return null
  const photo = await photoEnding(path)
  if (photo === '' || !targetPath.toLowerCase().endsWith(photo ?? '.mp4')) return null
  const size = await probeSize(path)
  if (!isSameSize(slotSize(item, size), size)) return null
  // A damaged file fails now, and does not become a black picture later.
  if (photo) (await readSmallBitmap(path, { width: 1, height: 1 })).close()
  const length = photo ? item.reqDuration : await filmDuration(path)

  const part = newPart()
  try {
    await files.copy(path, part)
    signal.throwIfAborted()
    await files.rename(part, targetPath)
  } catch (error) {
    await files.remove(part).catch(() => {}) // where nothing can be written, nothing is left
    throw error
  }
  return { ...size, length }
}

const isWhole = (item: TransCodeCropInfo) =>
  item.timeStamp === 0 &&
  item.reqDuration === 0 &&
  item.positionX === 50 &&
  item.positionY === 50 &&
  item.scaleX === 100 &&
  item.scaleY === 100

const isSameSize = (one: Size, other: Size) =>
  one.width === other.width && one.height === other.height
