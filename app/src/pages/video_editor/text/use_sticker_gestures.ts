/*
 * Turns finger movements into edits of a sticker. The start of a gesture remembers the finger and
 * the sticker as it is seen; each move computes an edit from that starting point and lets the view
 * try it, and the end has the view store the last one through `onEdit`. The three sets of handlers
 * share this starting point, so a gesture that starts replaces that of the one before.
 */
import { type RefObject, useEffect, useRef } from 'react'
import {
  type Guides,
  moveSticker,
  resizeSticker,
  type StickerEdit,
} from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import { updateDisplaySize } from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import type { StickerView } from '#app/pages/video_editor/text/sticker_view.ts'
import { canVibrate, feedback } from '#packages/plumo_vibrate/index.ts'
import type { Size } from '#proto/size.ts'
import type { GestureHandlers, GesturePoint } from '#toolkit/gestures.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface StickerGestures {
  readonly areaSize: Size
  readonly guides: Guides
  readonly onEdit: (edit: StickerEdit) => Promise<unknown> | undefined
}

/** Moves a sticker with one finger and resizes it with two, or with the handle in its corner. */
export function useStickerGestures(
  view: RefObject<StickerView | null>,
  { areaSize, guides, onEdit }: StickerGestures,
) {
  // False until the phone has answered; moves before that give no feedback.
  const vibrates = useRef(false)
  useEffect(() => {
    const ask = async () => {
      vibrates.current = await canVibrate()
    }
    unawaited(ask(), 'asking whether the phone can vibrate')
  }, [])

  /** The position of the fingers and the sticker, at the start of the gesture. */
  const start = useRef<{ at: GesturePoint; sticker: StickerView['seen'] }>(null)
  // The guides at which the sticker was held in the last move.
  const held = useRef<{ x?: number | undefined; y?: number | undefined }>({})
  const onStart = (at: GesturePoint) => {
    // Null without a view, and the moves are then ignored.
    start.current = view.current && { at, sticker: view.current.seen }
  }
  // Forgetting the guides lets the next gesture vibrate at the same guide again. A gesture without
  // a move has no edit, so nothing is stored.
  const onEnd = () => {
    held.current = {}
    view.current?.showGuides({})
    unawaited(view.current?.keep(onEdit) ?? Promise.resolve(), 'keeping a sticker where it is')
  }

  const pan: GestureHandlers = {
    onStart,
    onMove({ x, y }) {
      if (!start.current) return
      const { at, sticker } = start.current
      // Counted from the start, not from the last move, because each edit that is tried replaces
      // the one before.
      const moved = { dx: x - at.x, dy: y - at.y }
      const { edit, guides: now } = moveSticker(sticker, moved, areaSize, guides)
      const before = held.current
      // True only when a guide is reached: from undefined to 0.5, but not while it stays at 0.5 or
      // when it is left.
      const snaps = (now.x ?? before.x) !== before.x || (now.y ?? before.y) !== before.y
      held.current = now
      view.current?.showGuides(now)
      view.current?.try(edit)
      if (snaps && vibrates.current) feedback('impact')
    },
    onEnd,
  }
  const resize = (factor: number) => {
    if (start.current) view.current?.try(resizeSticker(start.current.sticker, factor))
  }
  const pinch: GestureHandlers = { onStart, onMove: ({ scale }) => resize(scale), onEnd }
  const pullCorner: GestureHandlers = {
    onStart,
    onMove({ x, y }) {
      if (!start.current) return
      const { at, sticker } = start.current
      // The fallback of 1 keeps the division below from being by zero if there is no size.
      const { width = 1, height = 1 } = updateDisplaySize(sticker).displaySize ?? {}
      const corner = [(width * sticker.scale) / 2, (height * sticker.scale) / 2] as const
      // Compares distances from the sticker's middle. With a size of 60 by 80 and scale 1 the
      // corner is at (30, 40), 50 away; pulled by (30, 40) it is 100 away, which gives the factor
      // 2.
      const pulled = Math.hypot(corner[0] + x - at.x, corner[1] + y - at.y)
      resize(pulled / Math.hypot(...corner))
    },
    onEnd,
  }
  return { pan, pinch, pullCorner }
}
