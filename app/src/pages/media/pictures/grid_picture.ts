/**
 * The picture of an album's item in the size of the picker's grid. The album list, the picked bar
 * and what flies between them show the same one: it is there already.
 */

import { albumPicture, filePicture } from '#app/pages/media/pictures/small_pictures.ts'
import { pt2px } from '#app/utils/ui_pixel.ts'
import type { Media } from '#proto/gen/media_pb.js'
import { phoneScreen } from '#toolkit/screen.ts'

const size = () => Math.trunc(pt2px(phoneScreen.value.width / 3))

export const gridPicture = (assetId: string) => albumPicture(assetId, size(), size())

/** What was picked in an earlier picker may be known by its file only. */
export const pickedPicture = ({ id, path }: Media) =>
  id ? gridPicture(id) : filePicture(path, size(), size())
