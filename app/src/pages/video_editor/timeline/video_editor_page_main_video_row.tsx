/*
 * Lays out the clips of the project as buttons in one row, with the cover control in front. Each
 * clip first gets its time range, key and place, and the drag roles, the choice of drawn clips and
 * the icons are all derived from that list by index. While no clip is selected, the row shows the
 * focus frame and the transition icons. A selected clip gets a frame of its own on top instead,
 * which receives the scroller.
 */
import type { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import { VideoEditorPageChangeCover } from '#app/pages/video_editor/cover/video_editor_page_change_cover.tsx'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { transitionAtIndex } from '#app/pages/video_editor/project/edits/place_transition.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import {
  checkKeyType,
  keyByType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { userRangeOf } from '#app/pages/video_editor/project/video_editor_time.ts'
import type { DrawnPart } from '#app/pages/video_editor/timeline/drawn_part.ts'
import { ElementFrame } from '#app/pages/video_editor/timeline/element_frame.tsx'
import { FocusFrame } from '#app/pages/video_editor/timeline/focus_frame.tsx'
import { type DragRole, gapsOfClip, placed } from '#app/pages/video_editor/timeline/place.ts'
import { tapClip } from '#app/pages/video_editor/timeline/tap_clip.ts'
import { itemWidthForTime } from '#app/pages/video_editor/timeline/timeline_geometry.ts'
import { cornerMark, TrackCornerMark } from '#app/pages/video_editor/timeline/track_corner_mark.tsx'
import { TransitionIcon } from '#app/pages/video_editor/timeline/transition_icon.tsx'
import styles from '#app/pages/video_editor/timeline/video_editor_page_main_video_row.module.css'
import { VideoTrackSingleTrack } from '#app/pages/video_editor/timeline/video_track_single_track.tsx'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'

interface VideoEditorPageMainVideoRowProps {
  /**
   * The span of time outside of which clips are left out, and the time unit by which widths are
   * measured.
   */
  readonly drawn: DrawnPart
  readonly scroller: TimelineScroller
}

const { Video } = VideoEditorTrackType

/** The least width of clips between which icons are shown, in pixels. */
const kLeastBesideIcon = 24

/** The row of clips, with the icons for transitions between them and the cover before them. */
export function VideoEditorPageMainVideoRow({ drawn, scroller }: VideoEditorPageMainVideoRowProps) {
  const { project, selectedKey, movingKey, isLeftMoved, selectedTransitionIndex, mark } =
    useEditorView('VideoEditorPageMainVideoRow', ({ videoState, videoPageState }) => ({
      project: videoState.projectWrapper,
      selectedKey: videoPageState.selectedKey,
      movingKey: videoPageState.movingKey,
      isLeftMoved: videoPageState.isLeftMoved,
      selectedTransitionIndex: videoPageState.selectedTransitionIndex,
      mark: cornerMark(videoPageState),
    }))
  if (!project) return null
  // Covers all clips, also those that are not drawn. The index stays the position in the project
  // after the filtering below, so labels, drag roles and transitions still refer to the right
  // clip.
  const clips = project.trackAssets.map((clip, index, { length }) => {
    const { start, end, duration } = userRangeOf(clip, project)
    return {
      clip,
      index,
      start,
      end,
      key: keyByType(Video, assetIdOf(clip)),
      place: { start, duration, ...gapsOfClip(index, length) },
    }
  })
  // It is -1 when nothing is dragged or when the dragged element belongs to another row; then no
  // clip gets a role.
  const moving = clips.findIndex(({ key }) => key === movingKey)
  const roleOf = (index: number): DragRole => {
    // Clips before the dragged one stay where they are. With clip 2 of five being dragged, 0 and 1
    // have no role, 2 grows, and 3 and 4 follow. The role is the same for both edges; which edge
    // it is only matters to the thumbnails.
    if (moving < 0 || index < moving) return undefined
    return index === moving ? 'grows' : 'follows'
  }
  const isWide = (index: number) => {
    // Before the first clip there is no neighbour, and index -1 finds nothing. The infinite
    // duration keeps that missing clip from hiding the icon, so at position 0 only the width of
    // the first clip decides.
    const { duration = Number.POSITIVE_INFINITY } = clips[index]?.place ?? {}
    return itemWidthForTime(duration, drawn.timeUnit) >= kLeastBesideIcon
  }
  // Clips that only touch the drawn part are left out: for a part from 10 to 20, a clip from 5 to
  // 10 is dropped and one from 9 to 12 is kept. The dragged clip always stays, since its button
  // would otherwise be removed in the middle of the drag.
  const shown = clips.filter(
    ({ start, end, key }) => (start < drawn.to && end > drawn.from) || key === movingKey,
  )
  const isClipSelected = checkKeyType(selectedKey) === Video
  // Looked up among all clips instead of the drawn ones, so the frame remains when the selected
  // clip is scrolled out of the drawn part.
  const selected = clips.find(({ key }) => key === selectedKey)
  return (
    <div className={styles.row}>
      <VideoEditorPageChangeCover />
      {shown.map(({ clip, index, key, place }) => (
        <button
          key={key}
          type="button"
          {...placed(place, { className: styles.clip, drag: roleOf(index) })}
          aria-label={`片段 ${index + 1}`}
          aria-pressed={key === selectedKey}
          onClick={() => tapClip(key)}
        >
          <VideoTrackSingleTrack
            clip={clip}
            place={place}
            drawn={drawn}
            draggedEdge={index === moving ? (isLeftMoved ? 'left' : 'right') : undefined}
          />
          <TrackCornerMark
            mark={mark}
            clip={clip}
            duration={place.duration}
            isSelected={key === selectedKey}
          />
        </button>
      ))}
      {!isClipSelected && <FocusFrame />}
      {!isClipSelected &&
        shown
          .filter(({ index }) => isWide(index - 1) && isWide(index))
          .map(({ index, start }) => (
            <TransitionIcon
              key={index}
              position={index}
              start={start}
              isSelected={index === selectedTransitionIndex}
              type={transitionAtIndex(index, project)?.type ?? VideoTransitionType.NONE}
            />
          ))}
      {selected && (
        <div key={selected.key} {...placed(selected.place, { drag: roleOf(selected.index) })}>
          <ElementFrame elementKey={selected.key} scroller={scroller} />
        </div>
      )}
    </div>
  )
}
