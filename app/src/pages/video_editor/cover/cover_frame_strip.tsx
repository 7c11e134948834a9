/*
 * Shows the clips of a project as a strip that is moved by dragging, flinging or rolling. The
 * gestures only tell the scroller, which the caller provides and `followTimeline` ties to the
 * content element. `useDrawnPart` supplies the stretch of time for which clips are rendered, so a
 * long film doesn't fill the document.
 */
import { useCallback, useEffect } from 'react'
import type { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import styles from '#app/pages/video_editor/cover/cover_frame_strip.module.css'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { userRangeOf } from '#app/pages/video_editor/project/video_editor_time.ts'
import { useDrawnPart } from '#app/pages/video_editor/timeline/drawn_part.ts'
import { gapsOfClip, placed } from '#app/pages/video_editor/timeline/place.ts'
import { followTimeline } from '#app/pages/video_editor/timeline/timeline_content.ts'
import { VideoTrackSingleTrack } from '#app/pages/video_editor/timeline/video_track_single_track.tsx'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { useGestures } from '#toolkit/gestures.ts'

interface CoverFrameStripProps {
  readonly project: VideoProjectWrapper
  readonly scroller: TimelineScroller
}

/** The film strip of the clips, which scrolls below a line that marks the cover's frame. */
export function CoverFrameStrip({ project, scroller }: CoverFrameStripProps) {
  const [drawn, part] = useDrawnPart(scroller)
  // React detaches and attaches a ref again when its function changes, so without the callback
  // `followTimeline` would start anew on every render.
  const content = useCallback(
    (element: HTMLDivElement) => followTimeline(element, scroller),
    [scroller],
  )
  const touched = useGestures({
    pan: {
      axis: 'x',
      // The sign is turned here and in `onEnd` alike, so that a fling goes on in the direction of
      // the drag: a `dx` of 12 becomes a pull of -12.
      onMove: ({ dx }) => scroller.pull(-dx),
      onEnd: ({ velocityX }) => scroller.release(-velocityX),
    },
    onRoll: (distance) => scroller.roll(distance),
  })
  // Stops the movement when the strip goes away or gets another scroller, since the scroller isn't
  // created here and may outlive the strip.
  useEffect(() => () => scroller.stop(), [scroller])
  return (
    <div
      className={styles.strip}
      ref={touched}
      onPointerDown={() => {
        // A touch halts a strip that is still gliding, even if no drag follows.
        scroller.stop()
        part.centre()
      }}
    >
      <div className={styles.content} ref={content}>
        {project.trackAssets.map((clip, index, { length }) => {
          const { start, end, duration } = userRangeOf(clip, project)
          // Clips that merely touch the edge are left out: with a drawn part from 2 to 8, a clip
          // from 0 to 2 is skipped and one from 1 to 3 is rendered.
          if (start >= drawn.to || end <= drawn.from) return null
          // Index and length come from the whole list, so the gaps of a clip don't depend on which
          // neighbours are rendered.
          const place = { start, duration, ...gapsOfClip(index, length) }
          return (
            <div key={String(assetIdOf(clip))} {...placed(place, { className: styles.clip })}>
              <VideoTrackSingleTrack clip={clip} place={place} drawn={drawn} />
            </div>
          )
        })}
      </div>
    </div>
  )
}
