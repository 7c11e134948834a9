/** Makes the film of a slot from a photo, which stands still in it. */

import { frameCropper } from '#host/engine/film_writer/crop_frame.ts'
import { writeFilm } from '#host/engine/film_writer/write_film.ts'
import { evenSize, slotSize } from '#host/engine/media/slot_geometry.ts'
import { pictureAt, uprightSize } from '#host/engine/media/slot_picture.ts'
import type { MakeSlotFile } from '#host/engine/transcode/slot_file.ts'

const frameRate = 30
/** Seconds, where neither the slot nor its effect says how long the photo is shown. */
const usualLength = 3

export const stillFilm: MakeSlotFile = async (item, { signal, progress }) => {
  const photo = await pictureAt(item.path, 0)
  const size = evenSize(slotSize(item, uprightSize(photo)))
  const picture = frameCropper(size, item)(photo)
  photo.close()
  const length = item.reqDuration || item.mvFeature?.faceMagic?.effectDuration || usualLength
  try {
    await writeFilm(item.targetPath, signal, {
      ...size,
      rotation: 0,
      length,
      sound: null,
      async addFrames(encoder) {
        const count = Math.max(1, Math.round(length * frameRate))
        for (let index = 0; index < count; index++) {
          signal.throwIfAborted()
          const time = index / frameRate
          await encoder.add(new VideoFrame(picture, { timestamp: time * 1e6 }))
          progress(time / length)
        }
      },
    })
  } finally {
    picture.close()
  }
  return { ...size, length }
}
