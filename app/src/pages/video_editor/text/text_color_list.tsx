/*
 * Draws a row of colour buttons and marks the selected one. The selection belongs to the caller: a
 * tap only reports its colour, and the mark moves when `selected` changes.
 */
import styles from '#app/pages/video_editor/text/text_color_list.module.css'
import { kNoColor } from '#app/pages/video_editor/text/text_colors.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { cssColor } from '#app/utils/hex_color_trans.ts'

interface TextColorListProps {
  /** ARGB. */
  readonly colors: readonly number[]
  /**
   * If this colour is not in the list, no button is marked.
   */
  readonly selected: number
  /**
   * Also called for the colour that is selected already; the caller decides whether that matters.
   */
  readonly onSelect: (color: number) => void
}

/** On this colour the tick must not be white. */
const kWhite = 0xfffcfcfe

/**
 * The colours are also the React keys, so a list must not contain one twice.
 */
export const TextColorList = ({ colors, selected, onSelect }: TextColorListProps) => (
  <div className={styles.colors}>
    {colors.map((color) => (
      <button
        type="button"
        key={color}
        aria-label={color === kNoColor ? '无' : cssColor(color)}
        aria-pressed={color === selected}
        style={{ background: color === kNoColor ? undefined : cssColor(color) }}
        onClick={() => onSelect(color)}
      >
        <Mark color={color} isSelected={color === selected} />
      </button>
    ))}
  </div>
)

function Mark({ color, isSelected }: { readonly color: number; readonly isSelected: boolean }) {
  const icon = (name: string) => <img src={imgNoX(`video_editor_text_sticker_${name}`)} alt="" />
  // "No colour" has an icon even when it is not selected, since its button has no background to
  // show.
  if (color === kNoColor) return icon(isSelected ? 'border_no_select' : 'no_boder_icon')
  return isSelected && icon(color === kWhite ? 'choose_icon_light' : 'choose_icon')
}
