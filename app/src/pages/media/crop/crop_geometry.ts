/**
 * The geometry of crops: the part of a photo or clip that its slot shows, and the placement of a
 * photo behind the frame. Frames and placements are in screen pixels from the corner of the crop
 * view; parts are in pixels of the photo or clip.
 */

import type { CropInfo, CropRect } from '#app/pages/media/crop/crop_info.ts'
import { croppedLength, croppedMiddle } from '#proto/crop.ts'
import type { Size } from '#proto/size.ts'

interface Point {
  readonly x: number
  readonly y: number
}

/** The position of the photo's corner, and the size of one of its pixels. */
export interface Placement extends Point {
  readonly scale: number
}

/** The space above and below the frame, added up. */
const margin = 24
/** The pixels of the photo along the frame's shorter side at the closest zoom. */
const leastSeen = 16

/** The largest centred frame with this aspect ratio; undefined if the view is too small. */
export function cropFrame(view: Size, ratio: number): CropRect | undefined {
  const room = { width: view.width, height: view.height - margin }
  return room.width > 0 && room.height > 0 ? largestIn(room, ratio, centreOf(view)) : undefined
}

/** The part of the photo in the frame for this crop: that in the slot, as far as it fits. */
export function croppedPart(crop: CropInfo, photo: Size, ratio: number): CropRect {
  if (!(crop.scaleX > 0 && crop.scaleY > 0)) return largestIn(photo, ratio, centreOf(photo))
  const width = croppedLength(crop.reqWidth, crop.scaleX)
  const height = croppedLength(crop.reqHeight, crop.scaleY)
  return largestIn({ width, height }, ratio, {
    x: croppedMiddle(photo.width, width, crop.positionX),
    y: croppedMiddle(photo.height, height, crop.positionY),
  })
}

export function showPart(part: CropRect, frame: CropRect): Placement {
  const scale = frame.width / part.width
  return { scale, x: frame.left - part.left * scale, y: frame.top - part.top * scale }
}

export function partInFrame({ x, y, scale }: Placement, frame: CropRect): CropRect {
  return {
    left: (frame.left - x) / scale,
    top: (frame.top - y) / scale,
    width: frame.width / scale,
    height: frame.height / scale,
  }
}

/** Moves and zooms the photo with the fingers, which were at `from` and are now at `to`. */
export function moveAndZoom(
  start: Placement,
  from: Point,
  to: Point,
  zoom: number,
  frame: CropRect,
) {
  const greatest = Math.min(frame.width, frame.height) / leastSeen
  const scale = zoom === 1 ? start.scale : Math.min(start.scale * zoom, greatest)
  return zoomAbout(start, from, to, scale)
}

/** The nearest placement at which the photo covers the frame. */
export function settle(placement: Placement, photo: Size, frame: CropRect): Placement {
  const covering = Math.max(frame.width / photo.width, frame.height / photo.height)
  const middle = { x: frame.left + frame.width / 2, y: frame.top + frame.height / 2 }
  const { x, y, scale } = zoomAbout(placement, middle, middle, Math.max(placement.scale, covering))
  const right = frame.left + frame.width
  const bottom = frame.top + frame.height
  return {
    scale,
    x: Math.min(Math.max(x, right - photo.width * scale), frame.left),
    y: Math.min(Math.max(y, bottom - photo.height * scale), frame.top),
  }
}

function zoomAbout(start: Placement, from: Point, to: Point, scale: number): Placement {
  const factor = scale / start.scale
  return { scale, x: to.x - (from.x - start.x) * factor, y: to.y - (from.y - start.y) * factor }
}

/** The largest part with this aspect ratio, around a point. */
export function largestIn(room: Size, ratio: number, middle: Point): CropRect {
  const width = Math.min(room.width, room.height * ratio)
  const height = width / ratio
  return { left: middle.x - width / 2, top: middle.y - height / 2, width, height }
}

export const centreOf = ({ width, height }: Size): Point => ({ x: width / 2, y: height / 2 })
