/** Drags the strip of a clip's thumbnails. The player pauses meanwhile, and then seeks there. */

import type { CropPlayer } from '#app/pages/media/crop/crop_player.ts'
import { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import type { GestureEnd, GestureHandlers, GestureMove } from '#toolkit/gestures.ts'

export class StripDrag implements GestureHandlers {
  readonly atOnce = true
  readonly scroller = new TimelineScroller()
  /**
   * The pending step of the glide; cancelling the initial 0 does nothing.
   */
  private frame = 0

  constructor(private readonly player: CropPlayer) {}

  readonly onStart = (): void => {
    // Without this an earlier glide would go on and start the player under the finger.
    cancelAnimationFrame(this.frame)
    this.scroller.stop()
    this.player.pause()
  }

  readonly onMove = ({ dx }: GestureMove): void => {
    // The strip follows the finger, so a move of 50 pixels to the left leads to a later time.
    this.scroller.pull(-dx)
    this.seek()
  }

  readonly onEnd = ({ velocityX }: GestureEnd): void => {
    this.scroller.release(-velocityX)
    this.glide()
  }

  /**
   * Seeks before it checks for an end, so the player starts from the final time.
   */
  private readonly glide = (): void => {
    this.seek()
    if (this.scroller.isMoving) this.frame = requestAnimationFrame(this.glide)
    else this.player.play()
  }

  private seek(): void {
    const { time } = this.scroller
    // At either end of the strip the time stays the same, and the player is spared needless seeks.
    if (time !== this.player.start) this.player.startAt(time)
  }
}
