/*
 * Draws the content of a block on the timeline: an icon chosen by row, a name and, for sounds, the
 * volume. The element's own fields, not its row, decide which name and volume it gets, so the row
 * has to match the element for the icon to fit.
 */
import { SecondBottomSheetType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import {
  getDisplayText,
  titlePartOf,
} from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { VideoEditorTrackType } from '#app/pages/video_editor/project/track_display_key.ts'
import styles from '#app/pages/video_editor/timeline/element_block.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import type { PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'
import type { PMVideoAudioAssetModel, PMVideoEffectModel } from '#proto/gen/saved_project_pb.js'

/**
 * The helpers below tell these types apart by whether they have a `name` or a `volume` field.
 */
export type TimelineElement =
  PMVideoAudioAssetModel | PMVideoSubtitleAssetModel | PMVideoEffectModel

const { Music, MusicEffect, SubTitle, VideoEffect } = VideoEditorTrackType

/** The icons by row. Recordings have none. */
const icons = new Map([
  [Music, 'timeline_icon_music_white_24px_normal@3x'],
  [MusicEffect, 'timeline_icon_sound_white_24px_normal@3x'],
  [SubTitle, 'timeline_icon_text_white_24px_normal@3x'],
  [VideoEffect, 'material_icon_effect_white_s_normal@3x'],
])

interface ElementBlockProps {
  readonly row: VideoEditorTrackType
  readonly element: TimelineElement
  readonly sheet: SecondBottomSheetType
}

/**
 * The block of a sound, a subtitle or an effect. Sounds show their volume while their sheet is
 * open.
 */
export function ElementBlock({ row, element, sheet }: ElementBlockProps) {
  const icon = icons.get(row)
  // Silence still shows, because `volumeOf` returns the string 0%, which is truthy, and not the
  // number 0.
  const volume = sheet === SecondBottomSheetType.Music && volumeOf(element)
  return (
    <span className={styles.block} data-row={VideoEditorTrackType[row]}>
      <span className={styles.name}>
        {icon && <img src={imgNoX(icon)} alt="" width={12} height={12} draggable={false} />}
        {nameOf(element)}
      </span>
      {volume && <span className={styles.volume}>{volume}</span>}
    </span>
  )
}

/**
 * An element without a `name` field is labelled with the text of its title part, or with an empty
 * string if it has no such part.
 */
export function nameOf(element: TimelineElement): string {
  if ('name' in element) return element.name
  const title = titlePartOf(element)
  return title ? getDisplayText(title) : ''
}

/**
 * The stored volume is a factor: 0.5 becomes 50%, and 1 becomes 100%.
 */
const volumeOf = (element: TimelineElement) =>
  'volume' in element ? `${Math.round(element.volume * 100)}%` : undefined
