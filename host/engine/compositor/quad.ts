/** The geometry of a layer: affine transforms for the corners of its quad and for its texture. */

import type { VideoSample } from 'mediabunny'
import type { Layer } from '#host/engine/compositor/scene.ts'
import { type Placement, placeInSlot, type Rectangle } from '#host/engine/media/slot_geometry.ts'
import type { Size } from '#proto/size.ts'

/** A 3 × 3 matrix in column-major order, as shaders take it. */
export type Matrix = readonly number[]

/** A picture as its file has it, with the file's own tags. */
export interface StoredPicture extends Size {
  /** Degrees by which it is turned clockwise when it is shown, in quarters. */
  readonly rotation: number
  /** Whether it is then mirrored, left to right, as front cameras want it. */
  readonly flip: boolean
}

export const storedPicture = (sample: VideoSample): StoredPicture => ({
  width: sample.squarePixelWidth,
  height: sample.squarePixelHeight,
  rotation: sample.rotation,
  flip: sample.flip,
})

export interface Quad {
  /**
   * From the unit square, whose origin is the upper left corner, to clip space: -1 to 1, upwards.
   */
  readonly place: Matrix
  /** From the unit square to texture coordinates of the stored picture: 0 to 1, downwards. */
  readonly part: Matrix
  /** Whether nothing of the frame stays free. */
  readonly coversFrame: boolean
  /** The minification: pixels of the stored picture for one of the frame. */
  readonly shrinking: number
}

export function quadOf(layer: Layer, picture: StoredPicture, frame: Size): Quad {
  const { box, fit, hasMask } = layer
  const stored = hasMask ? { ...picture, width: picture.width / 2 } : picture
  // The user turns what is shown already: in a mirror, that is the other way round.
  const turned = picture.flip ? -layer.picture.rotation : layer.picture.rotation
  const rotation = picture.rotation + turned
  const upright = rotation % 180 ? { width: stored.height, height: stored.width } : stored
  const { source, target } =
    fit === 'contain' ? whole(upright, box) : placeInSlot(upright, box, fit)
  const [sine, cosine] = [Math.sin, Math.cos].map((of) => of((box.rotation * Math.PI) / 180)) as [
    number,
    number,
  ]
  return {
    place: matrixOf((across, down) => {
      const x = target.x + across * target.width - box.width / 2
      const y = target.y + down * target.height - box.height / 2
      return [
        ((box.centreX + x * cosine - y * sine) / frame.width) * 2 - 1,
        1 - ((box.centreY + x * sine + y * cosine) / frame.height) * 2,
      ]
    }),
    part: matrixOf((across, down) => {
      const x = (source.x + across * source.width) / upright.width
      const y = (source.y + down * source.height) / upright.height
      const [storedX, storedY] = rotateBack(picture.flip ? 1 - x : x, y, rotation)
      return [hasMask ? storedX / 2 : storedX, storedY]
    }),
    coversFrame: box.rotation === 0 && covers(layer, target, frame),
    shrinking: source.width / target.width,
  }
}

/** The part of an upright picture that covers the frame, for what fills the room beside it. */
export function coveringQuad(layer: Layer, picture: StoredPicture, frame: Size): Quad {
  const box = { ...frame, centreX: frame.width / 2, centreY: frame.height / 2, rotation: 0 }
  const fit = { positionX: 50, positionY: 50, scaleX: 0, scaleY: 0 }
  return quadOf({ ...layer, box, fit }, picture, frame)
}

/** The same quad, drawn only where its picture is visible. */
export function narrowed(quad: Quad, visible: Rectangle): Quad {
  return { ...quad, place: within(quad.place, visible), part: within(quad.part, visible) }
}

function whole(picture: Size, box: Size): Placement {
  const scale = Math.min(box.width / picture.width, box.height / picture.height)
  const [width, height] = [picture.width * scale, picture.height * scale]
  return {
    source: { x: 0, y: 0, ...picture },
    target: { x: (box.width - width) / 2, y: (box.height - height) / 2, width, height },
  }
}

/** Tolerates half a pixel, which is invisible. */
function covers({ box }: Layer, target: Placement['target'], frame: Size): boolean {
  const left = box.centreX - box.width / 2 + target.x
  const top = box.centreY - box.height / 2 + target.y
  return (
    left <= 0.5 &&
    top <= 0.5 &&
    left + target.width >= frame.width - 0.5 &&
    top + target.height >= frame.height - 0.5
  )
}

function rotateBack(x: number, y: number, rotation: number): [x: number, y: number] {
  switch (((rotation % 360) + 360) % 360) {
    case 90:
      return [y, 1 - x]
    case 180:
      return [1 - x, 1 - y]
    case 270:
      return [1 - y, x]
    default:
      return [x, y]
  }
}

/** The matrix of an affine function. */
function matrixOf(map: (x: number, y: number) => [x: number, y: number]): Matrix {
  const [x, y] = map(0, 0)
  const [rightX, rightY] = map(1, 0)
  const [downX, downY] = map(0, 1)
  return [rightX - x, rightY - y, 0, downX - x, downY - y, 0, x, y, 1]
}

/** The matrix for a part of the unit square instead of all of it. */
function within(matrix: Matrix, { x, y, width, height }: Rectangle): Matrix {
  const [rightX = 0, rightY = 0, , downX = 0, downY = 0, , startX = 0, startY = 0] = matrix
  return [
    ...[rightX * width, rightY * width, 0],
    ...[downX * height, downY * height, 0],
    ...[rightX * x + downX * y + startX, rightY * x + downY * y + startY, 1],
  ]
}
