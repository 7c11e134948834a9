/**
 * The part of a clip's picture that its slot shows. It fills the picture in one direction, and a
 * finger moves it in the other, without rendering.
 */

import { centreOf, largestIn } from '#app/pages/media/crop/crop_geometry.ts'
import { type CropInfo, type CropRect, calcCrop } from '#app/pages/media/crop/crop_info.ts'
import { croppedMiddle } from '#proto/crop.ts'
import type { Size } from '#proto/size.ts'
import type { GestureHandlers, GestureMove } from '#toolkit/gestures.ts'

/** The visible part of a clip, moved back into the picture if the crop exceeds it. */
export function clipPart(crop: CropInfo, clip: Size): CropRect {
  const middle = centreOf(clip)
  const part = largestIn(clip, crop.reqWidth / crop.reqHeight, middle)
  const x = croppedMiddle(clip.width, part.width, crop.positionX) - middle.x
  const y = croppedMiddle(clip.height, part.height, crop.positionY) - middle.y
  return movedWithin(clip, part, x, y)
}

function movedWithin(clip: Size, part: CropRect, x: number, y: number): CropRect {
  const within = (start: number, room: number) => Math.max(0, Math.min(start, room))
  return {
    ...part,
    left: within(part.left + x, clip.width - part.width),
    top: within(part.top + y, clip.height - part.height),
  }
}

interface Shown {
  readonly frame: HTMLElement
  readonly clip: Size
  /** The size of a pixel of the clip on the screen. */
  readonly scale: number
}

export class VideoCrop implements GestureHandlers {
  private shown: Shown | undefined
  private part: CropRect = { left: 0, top: 0, width: 0, height: 0 }
  private isHeld = false

  constructor(private readonly cropInfo: CropInfo) {}

  /**
   * The crop for the part in the frame; undefined while the frame moves, and before there is one.
   */
  get result(): CropInfo | undefined {
    if (!this.shown || this.isHeld || this.shown.frame.getAnimations().length > 0) return undefined
    return calcCrop(this.cropInfo, this.shown.clip, this.part)
  }

  /** Shows the frame. After a change of the picture's size it marks the same part. */
  show(frame: HTMLElement, clip: Size, scale: number): void {
    if (!this.shown) this.part = clipPart(this.cropInfo, clip)
    this.shown = { frame, clip, scale }
    this.place()
  }

  readonly onStart = (): void => this.hold(true)

  readonly onMove = ({ dx, dy }: GestureMove): void => {
    if (!this.shown) return
    const { clip, scale } = this.shown
    this.part = movedWithin(clip, this.part, dx / scale, dy / scale)
    this.place()
  }

  readonly onEnd = (): void => this.hold(false)

  private hold(isHeld: boolean): void {
    this.isHeld = isHeld
    this.shown?.frame.toggleAttribute('data-held', isHeld)
  }

  private place(): void {
    if (!this.shown) return
    const { frame, scale } = this.shown
    const { left, top, width, height } = this.part
    frame.style.width = `${width * scale}px`
    frame.style.height = `${height * scale}px`
    frame.style.translate = `${left * scale}px ${top * scale}px`
  }
}
