import { useEffect, useState } from 'react'
import type { TimelineScroller, TimelineView } from '#app/pages/media/timeline_scroller.ts'
import { currentWidthPreSecond } from '#app/pages/video_editor/timeline/timeline_geometry.ts'
import { Notifier, useNotifier } from '#toolkit/notifier.ts'
import { phoneScreen } from '#toolkit/screen.ts'

export interface DrawnPart {
  /** Seconds of user time. */
  readonly from: number
  readonly to: number
  readonly timeUnit: number
}

/**
 * Virtualizes the timeline: only elements on the screen, and one more screen on either side
 * (overscan), are rendered. A single drag does not get beyond that.
 */
class DrawnPartOfTimeline extends Notifier<DrawnPart> {
  constructor(private readonly scroller: TimelineScroller) {
    super(partAround(scroller.view))
  }

  /** Renders only when the screen leaves this part, or the zoom has doubled or halved. */
  readonly onScroll = (view: TimelineView): void => {
    const { from, to, timeUnit } = this.value
    const [left, right] = reach(view, 0.5)
    const zoom = unitOf(view) / timeUnit
    if (left < from || right > to || zoom > 2 || zoom < 0.5) this.centre()
  }

  /** Called when a finger comes down or is lifted. */
  centre(): void {
    const part = partAround(this.scroller.view)
    const { from, timeUnit } = this.value
    if (part.from !== from || part.timeUnit !== timeUnit) this.value = part
  }
}

export function useDrawnPart(scroller: TimelineScroller) {
  const [part] = useState(() => new DrawnPartOfTimeline(scroller))
  useEffect(() => scroller.listen(part.onScroll), [scroller, part])
  return [useNotifier(part), part] as const
}

function partAround(view: TimelineView): DrawnPart {
  const [from, to] = reach(view, 1.5)
  return { from, to, timeUnit: unitOf(view) }
}

const unitOf = ({ scale }: TimelineView) => currentWidthPreSecond(1) / scale

function reach({ time, scale }: TimelineView, screens: number) {
  const seconds = (phoneScreen.value.width * screens) / scale
  return [time - seconds, time + seconds] as const
}
