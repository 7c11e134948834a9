import { type RefObject, useEffect } from 'react'
import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { lengthCheckWithEmoji } from '#app/pages/video_editor/text/length_check_with_emoji_formatter.ts'
import styles from '#app/pages/video_editor/text/text_panel_input.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { withNotice } from '#app/widgets/with_notice.ts'
import { putCaretAtEnd, TextArea } from '#toolkit/text_field.tsx'

interface TextPanelInputProps {
  readonly text: string
  /** The accessible name. */
  readonly label: string
  /** Takes the focus, and opens the keyboard, when it appears. */
  readonly field: RefObject<HTMLTextAreaElement | null>
  readonly onFocus: () => void
  readonly onChanged: (text: string) => void
  readonly onConfirm: () => void
}

const kLongestText = 100
const lengthRule = withNotice(lengthCheckWithEmoji(kLongestText), `最多输入${kLongestText}个字`)

/** The text field for a subtitle or a template, with a button to finish. */
export function TextPanelInput({
  text,
  label,
  field,
  onFocus,
  onChanged,
  onConfirm,
}: TextPanelInputProps) {
  useEffect(() => {
    putCaretAtEnd(field.current)
    // By default the browser would scroll the page to the field, which is still sliding in.
    field.current?.focus({ preventScroll: true })
  }, [field])
  return (
    <div className={styles.input}>
      <div className={styles.text}>
        <TextArea
          ref={field}
          value={text}
          onChanged={onChanged}
          rule={lengthRule}
          maxLines={3}
          placeholder="请输入文字内容"
          aria-label={label}
          onFocus={onFocus}
        />
        {text && (
          <button
            type="button"
            aria-label="清空"
            // Keeps the focus in the field.
            onMouseDown={(event) => event.preventDefault()}
            onClick={() => onChanged('')}
          >
            <img src={imgNoX('video_editor_text_sticker_cancel')} alt="" />
          </button>
        )}
      </div>
      <PMPressButton className={styles.confirm} onPressed={onConfirm}>
        <img src={imgNoX('video_editor_text_sticker_save_icon')} alt="确定" />
      </PMPressButton>
    </div>
  )
}
