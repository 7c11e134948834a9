/*
 * Draws one row of the timeline as buttons that select or deselect their element. Each element's
 * range in user time gives its place, and those outside the drawn part are left out before
 * anything is rendered. The editor's state adds which element is selected and which is being
 * dragged. The selected one gets a second box at the same place and with the same drag role, so
 * that block and frame stay together.
 */
import type { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import { toggleElement } from '#app/pages/video_editor/editing/selection.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import {
  keyByType,
  type TrackDisplayKey,
  type VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { userRangeOf } from '#app/pages/video_editor/project/video_editor_time.ts'
import type { DrawnPart } from '#app/pages/video_editor/timeline/drawn_part.ts'
import {
  ElementBlock,
  nameOf,
  type TimelineElement,
} from '#app/pages/video_editor/timeline/element_block.tsx'
import { ElementFrame } from '#app/pages/video_editor/timeline/element_frame.tsx'
import { type DragRole, placed } from '#app/pages/video_editor/timeline/place.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

interface TimelineElementsProps {
  readonly project: VideoProjectWrapper
  readonly row: VideoEditorTrackType
  readonly elements: readonly TimelineElement[]
  /**
   * The span worth rendering, on the same scale as the elements' start and end.
   */
  readonly drawn: DrawnPart
  readonly scroller: TimelineScroller
}

/** The elements of one kind as blocks; the selected one has a frame. */
export function TimelineElements({
  project,
  row,
  elements,
  drawn,
  scroller,
}: TimelineElementsProps) {
  const { sheet, selectedKey, movingKey, isLeftMoved } = useEditorView(
    'VideoEditorAssetInfoWidget',
    ({ videoPageState }) => ({
      sheet: videoPageState.showActionSheetType,
      selectedKey: videoPageState.selectedKey,
      movingKey: videoPageState.movingKey,
      isLeftMoved: videoPageState.isLeftMoved,
    }),
  )
  // Only the element being dragged has a role. Dragging its left edge moves the block, dragging
  // the right one makes it grow.
  const roleOf = (key: TrackDisplayKey): DragRole => {
    if (key !== movingKey) return undefined
    return isLeftMoved ? 'moves' : 'grows'
  }
  const shown = elements
    .map((element) => {
      const { start, end, duration } = userRangeOf(element, project)
      const key = keyByType(row, assetIdOf(element))
      return { element, key, start, end, place: { start, duration, gapBefore: 2, gapAfter: 2 } }
    })
    .filter(({ start, end, key }) => {
      // Touching is not enough: an element from 4 to 6 is left out when the drawn part begins at
      // 6. One that starts at or after the end of the project is not shown either. The dragged
      // element stays in any case, since its button and frame would otherwise be removed in the
      // middle of the drag.
      const isInside = start < project.duration && start < drawn.to && end > drawn.from
      return isInside || key === movingKey
    })
  // Searched among the shown elements, so a selected one outside the drawn part has no frame. The
  // frame's key contains the element's, so selecting another element mounts a new frame instead of
  // reusing the old one's state.
  const selected = shown.find(({ key }) => key === selectedKey)
  return (
    <>
      {shown.map(({ element, key, place }) => (
        <button
          key={key}
          type="button"
          {...placed(place, { drag: roleOf(key) })}
          aria-label={nameOf(element)}
          aria-pressed={key === selectedKey}
          onClick={() => toggleElement(key)}
        >
          <ElementBlock row={row} element={element} sheet={sheet} />
        </button>
      ))}
      {selected && (
        <div
          key={`frame ${selected.key}`}
          {...placed(selected.place, { drag: roleOf(selected.key) })}
        >
          <ElementFrame
            elementKey={selected.key}
            scroller={scroller}
            rightIcon="video_editor_action_right_move"
          />
        </div>
      )}
    </>
  )
}
