/** A dimmed picture of a video, with a dashed box around each editable text. */

import type { CSSProperties } from 'react'
import styles from '#app/pages/template/view/text_boxes.module.css'
import type { EditableTextInfo } from '#proto/gen/template_pb.js'

interface TextBoxesProps {
  picture: string | undefined
  /** The size of the video, in whose pixels the boxes are given. */
  width: number
  height: number
  texts: readonly EditableTextInfo[]
  onTap: (text: EditableTextInfo) => void
}

/** Fills its container, which must have a size of its own. */
export function TextBoxes({ picture, width, height, texts, onTap }: TextBoxesProps) {
  const boxes = texts.flatMap((text) =>
    text.editableRect ? [{ text, box: text.editableRect }] : [],
  )
  const holes = boxes.map(
    ({ box }) => `M${box.left} ${box.top}h${box.width}v${box.height}h${-box.width}z`,
  )
  return (
    <div className={styles.frame} style={{ '--ratio': width / height } as CSSProperties}>
      {picture && <img src={picture} alt="" />}
      <svg viewBox={`0 0 ${width} ${height}`} preserveAspectRatio="none" aria-hidden="true">
        <path fillRule="evenodd" d={`M0 0h${width}v${height}h${-width}z${holes.join('')}`} />
        {boxes.map(({ text, box }) => (
          <rect
            key={`${text.assetId} ${box.left} ${box.top}`}
            x={box.left}
            y={box.top}
            width={box.width}
            height={box.height}
            rx="4"
          />
        ))}
      </svg>
      {boxes.map(({ text, box }) => (
        <button
          type="button"
          key={`${text.assetId} ${box.left} ${box.top}`}
          aria-label={`编辑“${text.editText}”`}
          style={{
            left: `${(100 * box.left) / width}%`,
            top: `${(100 * box.top) / height}%`,
            width: `${(100 * box.width) / width}%`,
            height: `${(100 * box.height) / height}%`,
          }}
          onClick={() => onTap(text)}
        />
      ))}
    </div>
  )
}
