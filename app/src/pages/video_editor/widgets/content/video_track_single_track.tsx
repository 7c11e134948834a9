/*
 * Turns a clip and its time range into pictures laid side by side, each in a box that is one time
 * unit of the drawn part long. The children come after the strip and outside it, so they are not
 * among the placed pictures. The component is memoized and React compares its properties by
 * identity: a caller that builds a new drawn object or new children on each render makes it render
 * again.
 */
import { memo, type ReactNode } from 'react'
import { VideoEditorImageDisplay } from '#app/pages/video_editor/tool/video_editor_image_display.tsx'
import type { DrawnPart } from '#app/pages/video_editor/track/drawn_part.ts'
import { placed } from '#app/pages/video_editor/track/place.ts'
import { thumbnailsOf } from '#app/pages/video_editor/track/thumbnails.ts'
import styles from '#app/pages/video_editor/widgets/content/video_track_single_track.module.css'
import type { PMVideoTrackAssetModel } from '#proto/gen/saved_project_pb.js'

interface VideoTrackSingleTrackProps {
  readonly clip: PMVideoTrackAssetModel
  /** In user time. */
  readonly start: number
  readonly end: number
  readonly drawn: DrawnPart
  /** The edge that is being dragged. */
  readonly draggedEdge?: 'left' | 'right' | undefined
  readonly children?: ReactNode
}

/** A clip as a strip of its pictures. It fills the box around it. */
export const VideoTrackSingleTrack = memo(function VideoTrackSingleTrack({
  clip,
  start,
  end,
  drawn,
  draggedEdge,
  children,
}: VideoTrackSingleTrackProps) {
  // The pictures depend only on whether an edge is dragged; which edge it is matters to the style
  // sheet alone, through data-dragged.
  const thumbnails = thumbnailsOf(clip, { start, end }, drawn, draggedEdge !== undefined)
  return (
    <div className={styles.clip}>
      <div className={styles.strip} data-dragged={draggedEdge}>
        {thumbnails.map(({ index, start, time }) => (
          <div key={index} {...placed({ start, duration: drawn.timeUnit })}>
            <VideoEditorImageDisplay clip={clip} time={time} />
          </div>
        ))}
      </div>
      {children}
    </div>
  )
})
