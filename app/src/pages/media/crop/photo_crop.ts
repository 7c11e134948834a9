/** Moves a photo behind the frame of its crop, without rendering. */

import {
  cropFrame,
  croppedPart,
  moveAndZoom,
  type Placement,
  partInFrame,
  settle,
  showPart,
} from '#app/pages/media/crop/crop_geometry.ts'
import { type CropInfo, type CropRect, calcCrop } from '#app/pages/media/crop/crop_info.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { changed } from '#proto/changed.ts'
import type { Size } from '#proto/size.ts'
import type { GestureHandlers, GestureMove, GesturePoint } from '#toolkit/gestures.ts'
import { appear } from '#toolkit/motion.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const settling = { duration: 350, easing: 'cubic-bezier(0.4, 0, 0.2, 1)' }

interface Shown {
  readonly image: HTMLImageElement
  readonly photo: Size
  readonly frame: CropRect
}

/**
 * A gesture runs through `onStart`, `onMove` and `onEnd`, and does nothing before the first
 * `show`. The placement is the truth, and the image's style follows it through `place`.
 */
export class PhotoCrop implements GestureHandlers {
  private shown: Shown | undefined
  private placement: Placement = { x: 0, y: 0, scale: 1 }
  /**
   * Where the photo and the fingers were at the start. Each move is reckoned from here and not
   * from the previous move, so errors cannot add up.
   */
  private grip: { readonly placement: Placement; readonly at: GesturePoint } | undefined
  private isSettling = false

  constructor(private readonly cropInfo: CropInfo) {}

  /**
   * The crop for the part in the frame. Undefined while the photo moves; the old crop if the photo
   * cannot be shown.
   */
  get result(): CropInfo | undefined {
    if (!this.shown) return this.cropInfo
    if (this.grip || this.isSettling) return undefined
    const { photo, frame } = this.shown
    const { media } = this.cropInfo
    // The photo may have been turned or cut since its last crop.
    return {
      ...calcCrop(this.cropInfo, photo, partInFrame(this.placement, frame)),
      media: media && changed(media, photo),
    }
  }

  frameFor(photo: Size, view: Size): CropRect | undefined {
    return cropFrame(view, this.ratioFor(photo))
  }

  /** Shows a photo. After a change of the frame the visible part stays the same. */
  show(image: HTMLImageElement, photo: Size, frame: CropRect): void {
    // The first time the part comes from the given crop, later from what the old frame shows. It
    // has to be read before `shown` is overwritten.
    const part = this.shown
      ? partInFrame(this.placement, this.shown.frame)
      : croppedPart(this.cropInfo, photo, this.ratioFor(photo))
    this.shown = { image, photo, frame }
    this.grip = undefined
    this.place(settle(showPart(part, frame), photo, frame))
  }

  readonly onStart = (at: GesturePoint): void => {
    if (!this.shown) return
    // During the slide the placement already holds the target, so the grip would start from a spot
    // where the photo is not yet seen.
    if (this.isSettling) this.stopWhereItIs(this.shown.image)
    this.grip = { placement: this.placement, at }
  }

  readonly onMove = (to: GestureMove): void => {
    if (!this.shown || !this.grip) return
    const { placement, at } = this.grip
    this.place(moveAndZoom(placement, at, to, to.scale, this.shown.frame))
  }

  readonly onEnd = (): void => {
    this.grip = undefined
    if (this.shown) unawaited(this.comeBack(this.shown), 'moving a photo into its frame')
  }

  private async comeBack({ image, photo, frame }: Shown): Promise<void> {
    const from = { transform: image.style.transform }
    // The placement jumps to its final value at once; the animation only covers the way there from
    // the old transform.
    this.place(settle(this.placement, photo, frame))
    // A photo that already fills the frame needs no slide, and its result is available
    // immediately.
    if (image.style.transform === from.transform) return
    this.isSettling = true
    await appear(image, from, settling)
    this.isSettling = false
  }

  private stopWhereItIs(image: HTMLImageElement): void {
    // The computed transform is a matrix. As `place` translates before it scales, translate(30px,
    // -10px) scale(2) gives a = 2, e = 30 and f = -10.
    const { a: scale, e: x, f: y } = new DOMMatrix(getComputedStyle(image).transform)
    // Cancelling makes the photo jump to its target, so the position has to be read first.
    for (const running of image.getAnimations()) running.cancel()
    this.place({ x, y, scale })
  }

  private place(placement: Placement): void {
    this.placement = placement
    const { x, y, scale } = placement
    if (this.shown) this.shown.image.style.transform = `translate(${x}px, ${y}px) scale(${scale})`
  }

  private ratioFor(photo: Size): number {
    const { reqWidth, reqHeight, requireClipBody } = this.cropInfo
    // On Android such a slot gets a frame in the photo's own ratio: a photo of 300 by 400 gives
    // 0.75, whatever the slot asks for.
    const isWhole = requireClipBody && deviceInfo().platform === 'android'
    return isWhole ? photo.width / photo.height : reqWidth / reqHeight
  }
}
