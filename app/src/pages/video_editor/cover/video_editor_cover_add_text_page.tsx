/** The page on which the user writes the title of a cover. */

import { useState } from 'react'
import { CoverBar } from '#app/pages/video_editor/cover/cover_bar.tsx'
import styles from '#app/pages/video_editor/cover/video_editor_cover_add_text_page.module.css'
import {
  lengthCheckWithEmoji,
  stringLengthByRunes,
} from '#app/pages/video_editor/text/length_check_with_emoji_formatter.ts'
import { withNotice } from '#app/widgets/with_notice.ts'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { putCaretAtEnd, TextArea } from '#toolkit/text_field.tsx'

interface VideoEditorCoverAddTextPageProps {
  readonly initialInfo?: { readonly title?: string; readonly subTitle?: string }
}

/**
 * The rule, its notice and the counter all use this number, but the hint at the bottom of the page
 * has it written out and must be changed along with it.
 */
const kLongestTitle = 100
const lengthRule = withNotice(
  lengthCheckWithEmoji(kLongestTitle),
  `主标题最多输入${kLongestTitle}个字`,
)

/**
 * React calls a ref with the element, and with null when it goes away. As the function is the same
 * for every render, it does not run again while the user types, which would move the caret to the
 * end.
 */
function focusField(field: HTMLTextAreaElement | null) {
  putCaretAtEnd(field)
  // By default the browser would scroll the page while it slides in.
  field?.focus({ preventScroll: true })
}

export default function VideoEditorCoverAddTextPage({
  initialInfo,
}: VideoEditorCoverAddTextPageProps) {
  const { close } = useRoute()
  useDarkTop()
  const [title, setTitle] = useState(initialInfo?.title ?? '')
  // The counter is taken from this value and not from `title`: 12 characters leave 88, and a text
  // over the limit shows 0 instead of a negative number.
  const [settledTitle, setSettledTitle] = useState(title)
  return (
    <div className={styles.page}>
      <CoverBar onClose={() => close()}>
        <button type="button" className={styles.save} onClick={() => close({ title })}>
          保存
        </button>
      </CoverBar>
      <div className={styles.title}>
        <TextArea
          value={title}
          onChanged={setTitle}
          onSettled={setSettledTitle}
          rule={lengthRule}
          maxLines={3}
          placeholder="双击修改文字"
          aria-label="主标题"
          ref={focusField}
        />
        <output>{Math.max(0, kLongestTitle - stringLengthByRunes(settledTitle))}</output>
      </div>
      <p>主标题最多输入100个字</p>
    </div>
  )
}
