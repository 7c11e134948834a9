/*
 * Assembles the timeline and owns the one scroller that its rows, playhead and add button share.
 * Pans, wheel movements and keyboard focus move that scroller, while a pinch changes the time unit
 * in the editor's state. The scroller also determines the drawn part, which is handed to the rows
 * so that they can skip what lies outside. Gestures pause the playback before they scroll, and a
 * press first notes whether the timeline was gliding and only then stops it.
 */
import { useCallback, useEffect, useRef, useState } from 'react'
import { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { pauseHere, playOrPauseVideo } from '#app/pages/video_editor/editing/preview_control.ts'
import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { updateTimeUnit } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { useDrawnPart } from '#app/pages/video_editor/timeline/drawn_part.ts'
import { followTimeline } from '#app/pages/video_editor/timeline/timeline_content.ts'
import { checkTimeUnit } from '#app/pages/video_editor/timeline/timeline_geometry.ts'
import { connectTimeline } from '#app/pages/video_editor/timeline/timeline_sync.ts'
import { VideoEditorPageLowerRows } from '#app/pages/video_editor/timeline/video_editor_page_lower_rows.tsx'
import { VideoEditorPageMainAssetRow } from '#app/pages/video_editor/timeline/video_editor_page_main_asset_row.tsx'
import { VideoEditorPageMainVideoRow } from '#app/pages/video_editor/timeline/video_editor_page_main_video_row.tsx'
import { VideoEditorPageSubAssetRow } from '#app/pages/video_editor/timeline/video_editor_page_sub_asset_row.tsx'
import { VideoEditorPageTimeRow } from '#app/pages/video_editor/timeline/video_editor_page_time_row.tsx'
import { VideoEditorPageTrackAddBtn } from '#app/pages/video_editor/timeline/video_editor_page_track_add_btn.tsx'
import styles from '#app/pages/video_editor/timeline/video_editor_page_track_area.module.css'
import { VideoEditorPageVerLine } from '#app/pages/video_editor/timeline/video_editor_page_ver_line.tsx'
import { type GestureHandlers, useGestures } from '#toolkit/gestures.ts'
import { ignoreTaps } from '#toolkit/tap_guard.ts'

/** The timeline, which scrolls below a playhead in the middle of the screen. */
export function VideoEditorPageTrackArea() {
  // Created in the state's initializer, so there is a single scroller for as long as the timeline
  // is mounted.
  const [scroller] = useState(() => new TimelineScroller())
  const [drawn, part] = useDrawnPart(scroller)
  useEffect(() => connectTimeline(scroller), [scroller])
  // Memoized because React detaches and attaches a ref again whenever its function changes, which
  // would otherwise happen in every render.
  const content = useCallback(
    (element: HTMLDivElement) => followTimeline(element, scroller),
    [scroller],
  )

  const pan: GestureHandlers = {
    onStart: pausePlaying,
    // The content follows the finger, so the sign is turned around: a finger that moves 30 pixels
    // to the left gives a dx of -30 and pulls by 30.
    onMove: ({ dx }) => scroller.pull(-dx),
    onEnd: ({ velocityX }) => scroller.release(-velocityX),
  }
  // A press that stops the gliding timeline is no tap.
  const isCatching = useRef(false)
  // The time unit from the start of the pinch. The scale is applied to it, and not to the latest
  // unit, as the zoom would otherwise build up with every move.
  const unitBefore = useRef(1)
  const pinch: GestureHandlers = {
    onStart() {
      unitBefore.current = videoEditorPageState().currentVideoTimeUnit
      endSelection()
    },
    // Spreading the fingers makes the unit smaller: from a unit of 2, a scale of 2 asks for 1. The
    // result goes through checkTimeUnit before it is stored.
    onMove: ({ scale }) => updateTimeUnit(checkTimeUnit(unitBefore.current / scale)),
    onEnd: () => part.centre(),
  }
  const onRoll = (distance: number) => {
    pausePlaying()
    scroller.roll(distance)
  }
  return (
    <section
      className={styles.area}
      aria-label="时间线"
      data-timeline
      ref={useGestures({ onTap: () => isCatching.current || endSelection(), pan, pinch, onRoll })}
      onPointerDown={() => {
        // Has to be read before the stop below, which ends the movement. While the video plays, a
        // press does not count as catching, so a tap still works.
        isCatching.current = scroller.isMoving && !videoEditorPageState().isPlaying
        scroller.stop()
        part.centre()
      }}
      onPointerUp={() => scroller.isMoving || scroller.release(0)}
      onClickCapture={(event) => {
        // A click that comes from the keyboard has a detail of 0. It has to pass, since the flag
        // may still be set from an earlier press and is only renewed by the next one.
        const isByKey = event.detail === 0
        // Stopped in the capture phase, before the click reaches the button of a clip.
        if (isCatching.current && !isByKey) event.stopPropagation()
        // After a tap on a clip the timeline scrolls, and a second tap would hit something else.
        else ignoreTaps(event.currentTarget)
      }}
      onFocus={({ currentTarget, target }) => bringIntoView(target, currentTarget, scroller)}
    >
      <div className={styles.content} ref={content}>
        <VideoEditorPageTimeRow drawn={drawn} />
        <VideoEditorPageMainVideoRow drawn={drawn} scroller={scroller} />
        <VideoEditorPageLowerRows>
          <VideoEditorPageMainAssetRow drawn={drawn} scroller={scroller} />
          <VideoEditorPageSubAssetRow drawn={drawn} scroller={scroller} />
        </VideoEditorPageLowerRows>
      </div>
      <VideoEditorPageVerLine scroller={scroller} />
      <VideoEditorPageTrackAddBtn scroller={scroller} />
    </section>
  )
}

/**
 * Scrolls to an element that gets the focus by key, since the browser cannot scroll the timeline.
 */
function bringIntoView(element: Element, area: Element, scroller: TimelineScroller): void {
  // A focus that the browser does not mark as visible, as is usual after a press on a button, must
  // not move the timeline.
  if (!element.matches(':focus-visible')) return
  const { left } = element.getBoundingClientRect()
  const screen = area.getBoundingClientRect()
  // Only the left edge counts, so a long clip whose start is on the screen stays put. In an area
  // from 0 to 400, an element at 700 rolls the timeline by 500, its distance from the middle.
  if (left < screen.left || left > screen.right) {
    scroller.roll(left - (screen.left + screen.right) / 2)
  }
}

/** Pauses before the user scrolls: playing would move the timeline, too. */
function pausePlaying(): void {
  if (videoEditorPageState().isPlaying) playOrPauseVideo(false)
}

/** Clears the selection, unless it belongs to an open panel. */
function endSelection(): void {
  // With a dialog open, the playback is left alone as well, since the return also skips the pause.
  if (videoEditorPageState().showDialogType !== BottomDialogType.None) return
  clearSelection()
  pauseHere()
}
