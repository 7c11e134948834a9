/*
 * Puts a handle on each side of the selected element and passes pointer and keyboard input to an
 * `EdgeDrag`, one per handle. The handle only measures and translates input; the limits, the
 * scrolling and the edit of the project are up to `EdgeDrag`.
 */
import { type PointerEvent, useRef, useState } from 'react'
import type { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import type { Edge } from '#app/pages/video_editor/project/edits/trim_clip.ts'
import type { TrackDisplayKey } from '#app/pages/video_editor/project/track_display_key.ts'
import { EdgeDrag } from '#app/pages/video_editor/timeline/edge_drag.ts'
import styles from '#app/pages/video_editor/timeline/element_frame.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { useGestures } from '#toolkit/gestures.ts'

interface ElementFrameProps {
  readonly elementKey: TrackDisplayKey
  readonly scroller: TimelineScroller
  /** The icon of the right edge, which tells whether the edge stretches the element or moves it. */
  readonly rightIcon?: string
}

/** The outline and the handles of the selected element. It covers the element. */
export function ElementFrame({
  elementKey,
  scroller,
  rightIcon = 'video_editor_tracker_action_icon',
}: ElementFrameProps) {
  return (
    <div className={styles.frame}>
      <Handle
        elementKey={elementKey}
        scroller={scroller}
        edge="left"
        icon="video_editor_tracker_action_icon"
      />
      <Handle elementKey={elementKey} scroller={scroller} edge="right" icon={rightIcon} />
    </div>
  )
}

interface HandleProps {
  readonly elementKey: TrackDisplayKey
  readonly scroller: TimelineScroller
  readonly edge: Edge
  readonly icon: string
}

/**
 * Directions on the screen, the same for both handles; `EdgeDrag` turns them into outwards or
 * inwards. Other keys yield undefined, which `step` ignores.
 */
const arrows = new Map([
  ['ArrowLeft', -1],
  ['ArrowRight', 1],
])

function Handle({ elementKey, scroller, edge, icon }: HandleProps) {
  // Kept in state because it holds the progress of a drag across renders. It keeps the key, edge
  // and scroller of the first render, so another element needs a newly mounted handle.
  const [drag] = useState(() => new EdgeDrag(elementKey, edge, scroller))
  const screen = useRef({ left: 0, right: 0 })
  const gestures = useGestures({
    pan: {
      atOnce: true,
      onStart: drag.onStart,
      // Both distances are measured inwards: with a box from 0 to 390, a finger at 370 is 20
      // pixels from the right, within the zone that scrolls.
      onMove(move) {
        const { left, right } = screen.current
        drag.move(move, move.clientX - left, right - move.clientX)
      },
      onEnd: drag.onEnd,
    },
  })
  // Measures once per press, in the capture phase, so that the box is known before the first move.
  const measure = ({ currentTarget }: PointerEvent) => {
    const timeline = currentTarget.closest('[data-timeline]')
    if (timeline) screen.current = timeline.getBoundingClientRect()
  }
  return (
    <button
      type="button"
      className={styles.handle}
      data-edge={edge}
      aria-label={edge === 'left' ? '左端' : '右端'}
      ref={gestures}
      onPointerDownCapture={measure}
      onFocus={drag.beginRun}
      onKeyDown={({ key }) => drag.step(arrows.get(key))}
    >
      <img src={imgNoX(icon)} alt="" draggable={false} />
    </button>
  )
}
