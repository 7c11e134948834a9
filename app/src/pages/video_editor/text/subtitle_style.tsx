/*
 * Shows two tabs, one for the letters and one for their outline, each with a list of colours and,
 * where it applies, a slider. It holds no style itself, only which tab is open: a tap or a drag is
 * reported through `onChange` with just the values that change, and the new look arrives with the
 * next `letters`. Sliders work with fractions from 0 to 1, which are converted to a width or an
 * opacity here.
 */
import { useState } from 'react'
import { VideoEditorProgressBar } from '#app/pages/video_editor/panel_parts/video_editor_progress_bar.tsx'
import type { Letters } from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import styles from '#app/pages/video_editor/text/subtitle_style.module.css'
import { TextColorList } from '#app/pages/video_editor/text/text_color_list.tsx'
import { kNoColor, strokeColors, textColors } from '#app/pages/video_editor/text/text_colors.ts'

interface SubtitleStyleProps {
  readonly letters: Letters
  /** False if the opacity cannot be changed. */
  readonly hasOpacity?: boolean
  /**
   * Gets only the changed values; the caller has to merge them into the current letters.
   */
  readonly onChange: (changes: Partial<Letters>) => void
}

/** Logical pixels. */
const kWidestStroke = 5
/**
 * The width, if a colour is chosen while there is no outline.
 */
const kFirstStroke = 1
/**
 * The colour, if the slider is moved while there is no outline.
 */
const kFirstStrokeColor = 0xff010101

/** Edits the colour and opacity of the letters, or the colour and width of their outline. */
export function SubtitleStyle({ letters, hasOpacity = true, onChange }: SubtitleStyleProps) {
  const [isStroke, setStroke] = useState(false)
  const { color, fontAlpha, borderWidth } = letters
  // A width of 0 counts as no colour, whatever colour is stored, so the list then marks "none" and
  // the slider starts with the first colour.
  const borderColor = borderWidth > 0 ? letters.borderColor : kNoColor

  // A new colour keeps an existing width; only a width of 0 is replaced by `kFirstStroke`.
  const chooseStroke = (chosen: number) => {
    // Colour and width are set or cleared together, since neither is visible alone.
    if (chosen === kNoColor) onChange({ borderColor: kNoColor, borderWidth: 0 })
    else onChange({ borderColor: chosen, borderWidth: borderWidth || kFirstStroke })
  }
  // At 0.4 the width becomes 0.4 * 5 = 2.
  const changeWidth = (progress: number) =>
    onChange({
      borderWidth: progress * kWidestStroke,
      borderColor: borderColor === kNoColor ? kFirstStrokeColor : borderColor,
    })
  // Choosing the selected colour again is not reported, so it causes no edit. The different keys
  // make React build a new list for each tab instead of reusing the other one's elements.
  return (
    <div className={styles.style}>
      <div className={styles.tabs}>
        <button type="button" aria-pressed={!isStroke} onClick={() => setStroke(false)}>
          文本颜色
        </button>
        <button type="button" aria-pressed={isStroke} onClick={() => setStroke(true)}>
          描边
        </button>
      </div>
      {isStroke ? (
        <TextColorList
          key="stroke"
          colors={strokeColors}
          selected={borderColor}
          onSelect={(chosen) => chosen !== borderColor && chooseStroke(chosen)}
        />
      ) : (
        <TextColorList
          key="text"
          colors={textColors}
          selected={color}
          onSelect={(chosen) => chosen !== color && onChange({ color: chosen })}
        />
      )}
      {isStroke && (
        <StyleSlider
          label="描边"
          progress={borderWidth / kWidestStroke}
          shownRange={20}
          onProgress={changeWidth}
        />
      )}
      {!isStroke && hasOpacity && (
        <StyleSlider
          label="透明度"
          progress={fontAlpha}
          shownRange={100}
          onProgress={(progress) => onChange({ fontAlpha: progress })}
        />
      )}
    </div>
  )
}

interface StyleSliderProps {
  readonly label: string
  /**
   * A fraction of the maximum, from 0 to 1.
   */
  readonly progress: number
  /** The number that is shown at the slider's maximum. */
  readonly shownRange: number
  readonly onProgress: (progress: number) => void
}

function StyleSlider({ label, progress, shownRange, onProgress }: StyleSliderProps) {
  // The small addition makes up for rounding errors: 0.29 * 100 is 28.999999999999996, which would
  // be cut to 28 instead of 29. For the outline, a width of 2 is 0.4 and shown as 8 of 20.
  const shown = Math.trunc(progress * shownRange + 1e-6)
  return (
    <div className={styles.slider}>
      {label}
      <VideoEditorProgressBar
        label={label}
        height={20}
        activeTrackColor="#fff"
        progress={progress}
        shown={shown}
        shownRange={shownRange}
        onProgress={onProgress}
      />
      <output>{shown}</output>
    </div>
  )
}
