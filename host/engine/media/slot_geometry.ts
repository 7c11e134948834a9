/**
 * The geometry of a slot: which part of a photo or video it shows, and where. Sizes are pixels of
 * the upright picture.
 */

import { croppedLength, croppedMiddle } from '#proto/crop.ts'
import type { Size } from '#proto/size.ts'

export interface Rectangle extends Size {
  readonly x: number
  readonly y: number
}

/** Percent: at position 50 the picture is centred, at scale 100 its pixels are those of the slot. */
export interface Crop {
  readonly positionX: number
  readonly positionY: number
  /** 0 for an unset crop: the picture then covers the slot, centred. */
  readonly scaleX: number
  readonly scaleY: number
}

export interface Placement {
  /** The visible part of the picture. */
  readonly source: Rectangle
  /** The part of the slot that it fills, in whole pixels. */
  readonly target: Rectangle
}

export function placeInSlot(picture: Size, slot: Size, crop: Crop): Placement {
  const chosen = crop.scaleX > 0 && crop.scaleY > 0
  const cover = 100 * Math.max(slot.width / picture.width, slot.height / picture.height)
  const { positionX, positionY, scaleX, scaleY } = chosen
    ? crop
    : { positionX: 50, positionY: 50, scaleX: cover, scaleY: cover }
  const across = placeSide(picture.width, slot.width, positionX, scaleX)
  const down = placeSide(picture.height, slot.height, positionY, scaleY)
  return {
    source: { x: across.from, y: down.from, width: across.seen, height: down.seen },
    target: { x: across.at, y: down.at, width: across.filled, height: down.filled },
  }
}

function placeSide(picture: number, slot: number, position: number, percent: number) {
  const spanned = croppedLength(slot, percent)
  const scale = percent / 100
  const free = picture - spanned
  const wanted = croppedMiddle(picture, spanned, position) - spanned / 2
  // A position beyond the edge is clamped, as the crop page shows it.
  const start = Math.min(Math.max(wanted, Math.min(0, free)), Math.max(0, free))
  const from = Math.max(0, start)
  const to = Math.min(picture, start + spanned)
  // Rounded outwards: a stretch by less than a pixel is better than a dark line at the edge.
  const at = Math.floor((from - start) * scale + 0.001)
  return { from, seen: to - from, at, filled: Math.ceil((to - start) * scale - 0.001) - at }
}

/**
 * The size that the slot asks for. A side that is left open follows the aspect ratio of the
 * picture.
 */
export function slotSize(asked: { reqWidth: number; reqHeight: number }, picture: Size): Size {
  const { reqWidth: width, reqHeight: height } = asked
  const shape = picture.width / picture.height
  if (width > 0) return { width, height: height > 0 ? height : Math.round(width / shape) }
  return height > 0 ? { width: Math.round(height * shape), height } : picture
}

/** The size of the slot before rotation, for a picture with a rotation tag. */
export function storedSize({ width, height }: Size, rotation: number): Size {
  return rotation % 180 ? { width: height, height: width } : { width, height }
}

/** The crop before rotation, in the coordinates of the stored frame. */
export function storedCrop(crop: Crop, rotation: number): Crop {
  const { positionX: x, positionY: y, scaleX, scaleY } = crop
  switch (rotation) {
    case 90:
      return { positionX: y, positionY: 100 - x, scaleX: scaleY, scaleY: scaleX }
    case 180:
      return { positionX: 100 - x, positionY: 100 - y, scaleX, scaleY }
    case 270:
      return { positionX: 100 - y, positionY: x, scaleX: scaleY, scaleY: scaleX }
    default:
      return crop
  }
}

/** H.264 with 4:2:0 chroma subsampling needs even sides. */
export function evenSize({ width, height }: Size): Size {
  return { width: even(width), height: even(height) }
}

/** Aligned to the chroma samples, of which there is one for two by two pixels. */
export function evenPart(part: Rectangle, picture: Size): Rectangle {
  const [x, y] = [nearestEven(part.x), nearestEven(part.y)]
  const right = Math.min(nearestEven(part.x + part.width), even(picture.width))
  const bottom = Math.min(nearestEven(part.y + part.height), even(picture.height))
  return { x, y, width: right - x, height: bottom - y }
}

const even = (length: number) => length - (length % 2)
const nearestEven = (length: number) => 2 * Math.round(length / 2)
