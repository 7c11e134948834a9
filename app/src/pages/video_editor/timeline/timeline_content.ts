import type { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import {
  checkKeyType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { store } from '#app/redux/store.ts'

/**
 * Scrolls and zooms the content of the timeline, and sets `--moved` to the distance of a dragged
 * edge. It only writes styles, without rendering. Returns the function that removes the listeners.
 */
export function followTimeline(content: HTMLElement, scroller: TimelineScroller): () => void {
  const written = new Map<string, string>()
  const write = (property: string, value: string) => {
    if (written.get(property) === value) return
    written.set(property, value)
    content.style.setProperty(property, value)
  }
  const draw = () => {
    const { movedPosition, movingKey, isLeftMoved } = videoEditorPageState()
    // A clip can only grow at its end. Moving the timeline along makes it look as if its start
    // moved.
    const held =
      isLeftMoved && checkKeyType(movingKey) === VideoEditorTrackType.Video ? movedPosition : 0
    const { time, scale } = scroller.view
    write('width', `${100 * scale}px`)
    write('--moved', `${movedPosition}px`)
    write('transform', `translateX(${onPixel(-time * scale - held)}px)`)
  }
  draw()
  const unlisten = scroller.listen(draw)
  const unsubscribe = store.subscribe(draw)
  return () => {
    unlisten()
    unsubscribe()
  }
}

/** Rounded to device pixels: between them text would be blurred. */
export const onPixel = (length: number) =>
  Math.round(length * window.devicePixelRatio) / window.devicePixelRatio
