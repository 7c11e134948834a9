/** The page that edits one text of a template, with its font styles. */

import { useRef, useState } from 'react'
import { underLoadingDialog } from '#app/components/dialog/widget_progress_dialog.tsx'
import type { MvEditorTextInfo } from '#app/pages/template/template_video/models/mv_editor_text_config.ts'
import styles from '#app/pages/template/template_video/pages/preview/pm_mv_edit_text_page.module.css'
import { TextPreview } from '#app/pages/template/view/text_preview.tsx'
import type { Letters } from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import { SubtitleStyle } from '#app/pages/video_editor/text/subtitle_style.tsx'
import { TextPanelInput } from '#app/pages/video_editor/text/text_panel_input.tsx'
import { type TextPanelTab, TextPanelTabs } from '#app/pages/video_editor/text/text_panel_tabs.tsx'
import { img } from '#app/utils/asset_utils.ts'
import { KeyboardSpace } from '#app/widgets/keyboard_space.tsx'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'

interface PMMvEditTextPageProps {
  textInfo?: MvEditorTextInfo
  save?: (changed: MvEditorTextInfo) => Promise<void>
}

export default function PMMvEditTextPage({ textInfo, save }: PMMvEditTextPageProps) {
  // Both props are optional in their type, but the page cannot work without them. The check
  // narrows `textInfo` for the state below; inside `confirm` the narrowing does not hold, hence
  // `save?.` there.
  if (!textInfo || !save) throw new Error('There is no text to change')
  const { close } = useRoute()
  useDarkTop()
  // A draft: the caller sees it only through `save`, and leaving by the close button drops it.
  const [info, setInfo] = useState(textInfo)
  // Focusing the text field switches back to 'keyboard' from the other tabs.
  const [tab, setTab] = useState<TextPanelTab>('keyboard')
  const field = useRef<HTMLTextAreaElement>(null)
  // Merges into the `info` of the current render, so changes that belong together go into one
  // call.
  const change = (changes: Partial<MvEditorTextInfo>) => setInfo({ ...info, ...changes })

  async function confirm() {
    // `save` resolves to nothing, so the true marks a save that ran to its end. Without it the
    // page stays open and keeps the draft.
    const isSaved = await underLoadingDialog(async () => {
      await save?.(info)
      return true
    })
    if (isSaved) close()
  }

  return (
    <div className={styles.page}>
      <button type="button" className={styles.close} aria-label="关闭" onClick={() => close()}>
        <img src={img('btn_close_normal')} alt="" />
      </button>
      <div className={styles.preview}>
        <TextPreview info={info} />
      </div>
      <TextPanelInput
        text={info.content}
        label="文字内容"
        field={field}
        onFocus={() => setTab('keyboard')}
        onChanged={(content) => change({ content })}
        onConfirm={() => void confirm()}
      />
      <TextPanelTabs selected={tab} onSelect={setTab} field={field} />
      {tab === 'keyboard' ? (
        <KeyboardSpace />
      ) : (
        <div className={styles.style}>
          <SubtitleStyle
            letters={lettersOf(info)}
            hasOpacity={false}
            onChange={(changes) => change(textChanges(changes))}
          />
        </div>
      )}
    </div>
  )
}

/**
 * A text has no separate field for opacity, so `fontAlpha` is fixed at 1 and the panel gets
 * `hasOpacity={false}`.
 */
const lettersOf = ({ fontSize, color, strokeColor, strokeLine }: MvEditorTextInfo): Letters => ({
  fontSize,
  color,
  fontAlpha: 1,
  borderColor: strokeColor,
  borderWidth: strokeLine,
})

/**
 * Translates the panel's names back: { borderWidth: 0 } gives { strokeLine: 0 }. Undefined fields
 * are left out, because spreading them in `change` would overwrite the draft's values.
 */
const textChanges = ({ color, borderColor, borderWidth }: Partial<Letters>) => ({
  ...(color !== undefined && { color }),
  ...(borderColor !== undefined && { strokeColor: borderColor }),
  ...(borderWidth !== undefined && { strokeLine: borderWidth }),
})
