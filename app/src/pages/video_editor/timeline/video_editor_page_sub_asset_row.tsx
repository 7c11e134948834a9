/*
 * Shows the sounds of the project, and a recording in progress, as pins on lines that span their
 * duration. When one of these sounds is selected, it is also drawn as a full element by
 * TimelineElements, and the pins become inert until the selection ends. Positions come from each
 * sound's time range, while the heights of the pins are worked out for all sounds together.
 */
import type { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import { selectElement } from '#app/pages/video_editor/editing/selection.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { getThirdRowDataList } from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  checkKeyId,
  checkKeyType,
  keyByType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { userRangeOf } from '#app/pages/video_editor/project/video_editor_time.ts'
import type { DrawnPart } from '#app/pages/video_editor/timeline/drawn_part.ts'
import { placed } from '#app/pages/video_editor/timeline/place.ts'
import {
  checkSameTimeList,
  shouldShowSubAssets,
} from '#app/pages/video_editor/timeline/sound_pins.ts'
import { TimelineElements } from '#app/pages/video_editor/timeline/timeline_elements.tsx'
import styles from '#app/pages/video_editor/timeline/video_editor_page_sub_asset_row.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import type { PMVideoAudioAssetModel } from '#proto/gen/saved_project_pb.js'

const { MusicEffect, Record } = VideoEditorTrackType

interface VideoEditorPageSubAssetRowProps {
  readonly drawn: DrawnPart
  readonly scroller: TimelineScroller
}

/** The row of sound effects and recordings. All are pins, except the selected one. */
export function VideoEditorPageSubAssetRow({ drawn, scroller }: VideoEditorPageSubAssetRowProps) {
  const { project, sheet, selectedKey, movingKey, isLeftMoved, recording } = useEditorView(
    'VideoEditorPageSubAssetRow',
    ({ videoState, videoPageState }) => ({
      project: videoState.projectWrapper,
      sheet: videoPageState.showActionSheetType,
      selectedKey: videoPageState.selectedKey,
      movingKey: videoPageState.movingKey,
      isLeftMoved: videoPageState.isLeftMoved,
      recording: videoPageState.recording,
    }),
  )
  // The recording comes from the page state and joins the sounds of the project here, so that
  // visibility, pin heights and selection treat it like the others.
  const sounds = [
    ...getThirdRowDataList(project?.audioAssets ?? []),
    ...(recording ? [recording] : []),
  ]
  if (!project || !shouldShowSubAssets(sounds, sheet)) return null
  // Worked out from all sounds, also those outside the drawn part, so a pin does not change its
  // height as others scroll in or out. The result is looked up by the sound objects themselves, so
  // the loop below has to use the same ones.
  const lanes = checkSameTimeList(sounds, drawn.timeUnit)
  const selectedRow = checkKeyType(selectedKey)
  // The type of the key is checked before its id is compared, so the id of a selected clip or
  // subtitle is never searched for among the sounds.
  const isSelecting = selectedRow === MusicEffect || selectedRow === Record
  const selected = isSelecting
    ? sounds.filter((sound) => assetIdOf(sound) === checkKeyId(selectedKey))
    : []
  return (
    <div className={styles.row}>
      <div className={styles.pins} inert={isSelecting}>
        {sounds.map((sound) => {
          const { start, end, duration } = userRangeOf(sound, project)
          const key = keyByType(rowOf(sound), assetIdOf(sound))
          // Unlike in the row of clips, a sound that just touches the drawn part is kept: one that
          // ends at 10 is drawn when the part starts at 10. The dragged sound stays in any case,
          // so its element survives the drag.
          if (key !== movingKey && (start > drawn.to || end < drawn.from)) return null
          // Only the dragged sound gets a role, since sounds do not push each other along as clips
          // do.
          const place = placed(
            { start, duration, gapBefore: 2, gapAfter: 2 },
            { drag: key === movingKey ? (isLeftMoved ? 'moves' : 'grows') : undefined },
          )
          return (
            <div key={key} {...place} data-row={VideoEditorTrackType[rowOf(sound)]}>
              <span className={styles.line} />
              <button
                type="button"
                className={styles.pin}
                style={{ top: lanes.get(sound) }}
                aria-label={sound.name}
                onClick={() => selectElement(key)}
              >
                <img src={imgNoX(pins[sound.type] ?? '')} alt="" draggable={false} />
              </button>
            </div>
          )
        })}
      </div>
      <TimelineElements
        project={project}
        drawn={drawn}
        scroller={scroller}
        row={selectedRow}
        elements={selected}
      />
    </div>
  )
}

/**
 * Type 3 is a recording, and any other type counts as a sound effect. A pin takes both its key and
 * its row name from here, so the two agree.
 */
const rowOf = ({ type }: PMVideoAudioAssetModel) => (type === 3 ? Record : MusicEffect)

/** The icons of the pins, by the types of sounds. */
const pins: Readonly<Record<number, string>> = {
  2: 'video_editor_music_effect_asset_icon',
  3: 'video_editor_music_record_asset_icon',
}
