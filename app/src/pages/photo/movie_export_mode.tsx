/** Lets the user choose the format of the video: 9:16 or 16:9. */

import { useState } from 'react'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { chooseVertical, isVerticalChosen } from '#app/pages/photo/chosen_scale.ts'
import styles from '#app/pages/photo/movie_export_mode.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * `text` serves as the label and as the React key, so it has to be unique.
 */
const shapes = [
  {
    isVertical: true,
    icon: 'ic_portrait',
    text: '9:16',
    notice: '导出视屏比例竖向9：16',
  },
  {
    isVertical: false,
    icon: 'ic_landscape',
    text: '16:9',
    notice: '导出视屏比例横向16：9',
  },
]

/** `isQuiet`: shows no message, since an existing project keeps its format. */
export function MovieExportMode({ isQuiet }: { isQuiet: boolean }) {
  // React calls the function itself, once, for the first render. The stored choice is not read
  // again while the bar stays mounted.
  const [isVertical, setVertical] = useState(isVerticalChosen)

  function choose(shape: (typeof shapes)[number]) {
    // A tap on the format that is already chosen neither stores anything nor repeats the message.
    if (shape.isVertical === isVertical) return
    // The bar changes without waiting for the storage. Imports look at the stored value, not at
    // this state, so both have to be set together.
    unawaited(chooseVertical(shape.isVertical), 'keeping the shape of videos')
    setVertical(shape.isVertical)
    if (!isQuiet) showQToast(shape.notice)
  }

  return (
    <div className={styles.bar}>
      <span>画面比例</span>
      <fieldset
        aria-label="画面比例"
        style={{ backgroundImage: `url("${imgNoX(isVertical ? 'bg_9_16@3x' : 'bg_16_9@3x')}")` }}
      >
        {shapes.map((shape) => {
          // Compares two booleans, so exactly one of the two buttons is pressed at a time.
          const isChosen = shape.isVertical === isVertical
          return (
            <button
              key={shape.text}
              type="button"
              aria-pressed={isChosen}
              onClick={() => choose(shape)}
            >
              <img src={imgNoX(`${shape.icon}_${isChosen ? 'normal' : 'selected'}@3x`)} alt="" />
              {shape.text}
            </button>
          )
        })}
      </fieldset>
    </div>
  )
}
