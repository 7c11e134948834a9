/*
 * Draws one timeline row whose contents depend on the open bottom sheet: subtitles for the text
 * sheet, effects for the filter sheet, and music in every other case. One function picks the row
 * type together with its elements, and both go on to TimelineElements. Apart from that rendering,
 * a callback sets an attribute on the row's own element, so that a drag of a right edge can show
 * that it has reached its limit.
 */
import type { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import { SecondBottomSheetType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { useLiveElement } from '#app/pages/video_editor/editing/use_live_element.ts'
import { getAudioTypeList } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { VideoEditorTrackType } from '#app/pages/video_editor/project/track_display_key.ts'
import { AddMusicButton } from '#app/pages/video_editor/timeline/add_music_button.tsx'
import { dragLimits } from '#app/pages/video_editor/timeline/drag_limits.ts'
import type { DrawnPart } from '#app/pages/video_editor/timeline/drawn_part.ts'
import type { TimelineElement } from '#app/pages/video_editor/timeline/element_block.tsx'
import { placed } from '#app/pages/video_editor/timeline/place.ts'
import { TimelineElements } from '#app/pages/video_editor/timeline/timeline_elements.tsx'
import { itemWidthForTime } from '#app/pages/video_editor/timeline/timeline_geometry.ts'
import styles from '#app/pages/video_editor/timeline/video_editor_page_main_asset_row.module.css'
import type { AppState } from '#app/redux/state/app_state.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

const { Music, SubTitle, VideoEffect } = VideoEditorTrackType

interface VideoEditorPageMainAssetRowProps {
  readonly drawn: DrawnPart
  readonly scroller: TimelineScroller
}

/** The row below the clips: music or, while their sheet is open, subtitles or effects. */
export function VideoEditorPageMainAssetRow({ drawn, scroller }: VideoEditorPageMainAssetRowProps) {
  const { project, sheet } = useEditorView(
    'VideoEditorPageMainAssetRow',
    ({ videoState, videoPageState }) => ({
      project: videoState.projectWrapper,
      sheet: videoPageState.showActionSheetType,
    }),
  )
  // The attribute is set on the element itself and is absent from the JSX, so rendering the row
  // does not overwrite it.
  const markLimit = useLiveElement<HTMLDivElement>((element, state) => {
    element.toggleAttribute('data-at-limit', isAtLimit(state))
  })
  // Has to stay below the two hooks, since React needs the same hooks in every render, with or
  // without a project.
  if (!project) return null
  // The row type matters even without elements: an empty music row still gets its bar and its add
  // button, while an empty subtitle or effect row gets neither.
  const [row, elements] = shownElements(project, sheet)
  return (
    <div className={styles.row} ref={markLimit}>
      {(row === Music || elements.length > 0) && (
        <div {...placed({ start: 0, duration: project.duration })}>
          <span className={styles.bar} />
        </div>
      )}
      {row === Music && <AddMusicButton scroller={scroller} />}
      <TimelineElements
        project={project}
        row={row}
        elements={elements}
        drawn={drawn}
        scroller={scroller}
      />
    </div>
  )
}

function shownElements(
  project: VideoProjectWrapper,
  sheet: SecondBottomSheetType,
): readonly [VideoEditorTrackType, readonly TimelineElement[]] {
  if (sheet === SecondBottomSheetType.Text) return [SubTitle, project.subtitleAssets]
  if (sheet === SecondBottomSheetType.Filter) return [VideoEffect, project.videoEffects]
  return [Music, getAudioTypeList(project.audioAssets, Music)]
}

/** Whether the edge that is being dragged has reached its limit. */
function isAtLimit({ videoState: { projectWrapper }, videoPageState }: AppState): boolean {
  const { movingKey, isLeftMoved, movedPosition, currentVideoTimeUnit } = videoPageState
  // Only a drag of the right edge can be at its limit here. A left drag or a negative position
  // clears the mark.
  if (!projectWrapper || !movingKey || isLeftMoved || movedPosition < 0) return false
  const { most = Number.POSITIVE_INFINITY } = dragLimits(projectWrapper, movingKey, 'right') ?? {}
  // The limit is a time but the drag is measured in pixels, so it is converted with the current
  // zoom. Reaching the limit exactly already counts.
  return movedPosition >= itemWidthForTime(most, currentVideoTimeUnit)
}
