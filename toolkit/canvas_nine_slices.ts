/** Draws a stretchable picture as nine slices (a nine-patch): its corners keep their form. */

type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D

interface Place {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

/**
 * Only the slices around `middle` keep their size across the edge. `middle` and `place` are in
 * units of the canvas, `scale` is the size of one pixel of the picture there. The canvas must not
 * be rotated.
 */
export function drawNineSlices(
  context: Context,
  picture: ImageBitmap,
  scale: number,
  middle: { readonly left: number; readonly top: number; right: number; bottom: number },
  place: Place,
): void {
  const { a, d, e, f } = context.getTransform()
  const columns = cuts(picture.width * scale, middle.left, middle.right, place.x, place.width, a, e)
  const rows = cuts(picture.height * scale, middle.top, middle.bottom, place.y, place.height, d, f)
  context.save()
  context.resetTransform()
  for (const row of rows) {
    for (const column of columns) {
      context.drawImage(
        picture,
        column.from / scale,
        row.from / scale,
        column.length / scale,
        row.length / scale,
        column.start,
        row.start,
        column.end - column.start,
        row.end - row.start,
      )
    }
  }
  context.restore()
}

/** Rounded to whole pixels: antialiased edges would leave seams between the slices. */
function cuts(
  length: number,
  from: number,
  to: number,
  start: number,
  space: number,
  scale: number,
  offset: number,
) {
  const inPicture = [0, from, to, length]
  const onCanvas = [0, from, space - (length - to), space].map((position) =>
    Math.round((start + position) * scale + offset),
  )
  return [0, 1, 2].map((slice) => ({
    from: inPicture[slice] ?? 0,
    length: (inPicture[slice + 1] ?? 0) - (inPicture[slice] ?? 0),
    start: onCanvas[slice] ?? 0,
    end: onCanvas[slice + 1] ?? 0,
  }))
}
