import { memo } from 'react'
import type { DrawnPart } from '#app/pages/video_editor/timeline/drawn_part.ts'
import { type Place, placed } from '#app/pages/video_editor/timeline/place.ts'
import { thumbnailsOf } from '#app/pages/video_editor/timeline/thumbnails.ts'
import { useClipPicture } from '#app/pages/video_editor/timeline/video_editor_image_display.tsx'
import styles from '#app/pages/video_editor/timeline/video_track_single_track.module.css'
import type { PMVideoTrackAssetModel } from '#proto/gen/saved_project_pb.js'

interface VideoTrackSingleTrackProps {
  readonly clip: PMVideoTrackAssetModel
  /** The place of the containing box, which clips the thumbnails. */
  readonly place: Place
  readonly drawn: DrawnPart
  /** The edge that is being dragged. */
  readonly draggedEdge?: 'left' | 'right' | undefined
}

/** The thumbnails of a clip, side by side. */
export function VideoTrackSingleTrack({
  clip,
  place,
  drawn,
  draggedEdge,
}: VideoTrackSingleTrackProps) {
  const { start, duration, gapBefore = 0, gapAfter = 0 } = place
  const grown = draggedEdge ? ' - var(--moved)' : ''
  return (
    <div
      className={styles.strip}
      style={{
        left: -gapBefore,
        // Like the timeline's content, 100 seconds wide.
        width: `calc((100% + ${gapBefore + gapAfter}px${grown}) * ${100 / duration})`,
        // Keeps the thumbnails in place while the left edge moves over them.
        translate: draggedEdge === 'left' ? 'var(--moved)' : undefined,
      }}
    >
      {thumbnailsOf(clip, { start, duration }, drawn, draggedEdge !== undefined).map(
        ({ index, start, time }) => (
          <Thumbnail key={index} clip={clip} time={time} start={start} duration={drawn.timeUnit} />
        ),
      )}
    </div>
  )
}

/** Pixels that a thumbnail reaches below the next: rounding would leave a line between some. */
const kOverlap = 0.5

interface ThumbnailProps {
  readonly clip: PMVideoTrackAssetModel
  readonly time: number
  readonly start: number
  readonly duration: number
}

const Thumbnail = memo(function Thumbnail({ clip, time, start, duration }: ThumbnailProps) {
  return (
    <img
      {...placed({ start, duration, gapAfter: -kOverlap }, { className: styles.picture })}
      src={useClipPicture(clip, time)}
      alt=""
      draggable={false}
    />
  )
})
