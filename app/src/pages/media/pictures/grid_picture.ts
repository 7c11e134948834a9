/**
 * Thumbnails of album items in the size of the picker's grid. All views of the picker use this
 * size, so that a picture that was shown before needs no loading.
 */

import { albumPicture, filePicture } from '#app/pages/media/pictures/small_pictures.ts'
import { pt2px } from '#app/utils/ui_pixel.ts'
import type { Media } from '#proto/gen/media_pb.js'
import { phoneScreen } from '#toolkit/screen.ts'

const size = () => Math.trunc(pt2px(phoneScreen.value.width / 3))

export const gridPicture = (assetId: string, modified?: number) =>
  albumPicture(assetId, size(), size(), modified)

/** Picks from an earlier picker may have a path only, and no id. */
export const pickedPicture = ({ id, path, modified }: Media) =>
  id ? gridPicture(id, Number(modified)) : filePicture(path, size(), size(), Number(modified))
