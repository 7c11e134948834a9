/**
 * Thumbnails of album items in the size of the picker's grid. All views of the picker use this
 * size, so that a picture that was shown before needs no loading.
 */

import { albumPicture } from '#app/pages/media/pictures/small_pictures.ts'
import { pt2px } from '#app/utils/ui_pixel.ts'
import type { Media } from '#proto/gen/media_pb.js'
import { phoneScreen } from '#toolkit/screen.ts'

const size = () => Math.trunc(pt2px(phoneScreen.value.width / 3))

export const gridPicture = (assetId: string, modified?: number) =>
  albumPicture(assetId, size(), size(), modified)

export const pickedPicture = ({ id, modified }: Media) => gridPicture(id, Number(modified))
