/** Test videos whose frames tell their time by a colour, and a look at pictures of them. */

import {
  type ColourName,
  colours,
  drawVideo,
  nearestColour,
} from '#host/engine/media/testing/painted_media.ts'

const names = Object.keys(colours) as ColourName[]

/**
 * A video held upright, 160 × 320, as phones store it: in landscape, with a rotation of 90 degrees.
 * On the left it is white, on the right it has the colour of the second, from `first` on; with `flip`
 * the other way round.
 */
export function colourFilm(
  seconds: number,
  first: ColourName = 'red',
  flip = false,
): Promise<Uint8Array> {
  return drawVideo({
    flip,
    width: 320,
    height: 160,
    rotation: 90,
    seconds,
    frameRate: 10,
    paint(context, time) {
      context.fillStyle = 'white'
      context.fillRect(0, 80, 320, 80)
      context.fillStyle = names[names.indexOf(first) + Math.floor(time)] ?? 'white'
      context.fillRect(0, 0, 320, 80)
    },
  })
}

/** The size of an encoded picture and its colours on the left and on the right. */
export async function look(picture: Uint8Array | null): Promise<string> {
  const bitmap = await createImageBitmap(new Blob(picture ? [new Uint8Array(picture)] : []))
  const { width, height } = bitmap
  const context = new OffscreenCanvas(width, height).getContext('2d')
  context?.drawImage(bitmap, 0, 0)
  const [left, right] = [1 / 4, 3 / 4].map((part) =>
    nearestColour(context?.getImageData(width * part, height / 2, 1, 1).data),
  )
  return `${width} × ${height}, ${left} and ${right}`
}
