/*
 * Edits the text and the style of the subtitle that is being written. The outer component finds it
 * in the project by the id in writtenSubtitle and closes the panel when it is gone; the inner one
 * holds the state of the visit. Input goes two ways, to the project as a queued edit and to a
 * local choice that the controls show. Every edit carries the visit, which lets the edits of one
 * opening be told from those of another.
 */
import { useEffect, useRef, useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { closeSubtitleEditor, writtenSubtitle } from '#app/pages/video_editor/editing/panels.ts'
import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { useChoice } from '#app/pages/video_editor/panel_parts/use_choice.ts'
import { VideoEditorProgressBar } from '#app/pages/video_editor/panel_parts/video_editor_progress_bar.tsx'
import { findById } from '#app/pages/video_editor/project/project_element.ts'
import {
  type Letters,
  withContent,
  withLetters,
} from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import { titlePartOf } from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { editSubtitle, leaveSubtitle } from '#app/pages/video_editor/text/subtitle_actions.ts'
import { useSubtitleInSight } from '#app/pages/video_editor/text/subtitle_in_sight.ts'
import { SubtitleStyle } from '#app/pages/video_editor/text/subtitle_style.tsx'
import { TextPanelInput } from '#app/pages/video_editor/text/text_panel_input.tsx'
import { type TextPanelTab, TextPanelTabs } from '#app/pages/video_editor/text/text_panel_tabs.tsx'
import styles from '#app/pages/video_editor/text/video_editor_text_sticker_add_widget.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { KeyboardSpace } from '#app/widgets/keyboard_space.tsx'
import type { PMVideoSubtitleItemPart } from '#proto/gen/saved_overlays_pb.js'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { useElementSize } from '#toolkit/use_element_size.ts'

/** The panel for the text and the style of a subtitle. */
export default function VideoEditorTextStickerAddWidget() {
  const { id, visit } = useNotifier(writtenSubtitle) ?? {}
  const subtitle = useEditorView('VideoEditorTextStickerAddWidget', ({ videoState }) =>
    findById(videoState.projectWrapper?.subtitleAssets ?? [], id),
  )
  const title = subtitle && titlePartOf(subtitle)
  const isLost = !title
  // The subtitle can vanish while the panel is open, for instance when its adding is undone.
  // Closing changes shared state, so it has to wait for an effect and cannot happen during the
  // render.
  useEffect(() => {
    if (isLost) closeSubtitleEditor()
  }, [isLost])
  // The key separates it from a panel that is still sliding out, for another subtitle.
  return title && id && <SubtitlePanel key={String(id)} id={id} title={title} visit={visit} />
}

interface SubtitlePanelProps {
  readonly id: bigint
  readonly title: PMVideoSubtitleItemPart
  readonly visit: symbol | undefined
}

function SubtitlePanel({ id, title, visit }: SubtitlePanelProps) {
  // The panel opens for typing. Later the tab also follows the field: any focus on it leads back
  // to the keyboard.
  const [tab, setTab] = useState<TextPanelTab>('keyboard')
  const field = useRef<HTMLTextAreaElement>(null)
  const [text, chooseText] = useChoice(title.content)
  const [letters, chooseLetters] = useChoice(lettersOf(title))
  // Holds for this subtitle only, since the key on the panel gives the next one a new state.
  const [isForAll, setForAll] = useState(false)
  const [measured, size] = useElementSize()
  // The height of the panel decides how much of the video is covered. Until it has been measured
  // it counts as 0.
  useSubtitleInSight(id, size?.height ?? 0)
  // Also after a double tap on a subtitle whose panel is open: its first tap closes the keyboard.
  useEffect(() => {
    // A new visit to the same subtitle brings a new symbol and so runs this again, which the id
    // alone would not do. preventScroll keeps the browser from scrolling the page to the field.
    if (visit) field.current?.focus({ preventScroll: true })
  }, [visit])

  // Neither promise is awaited, so typing does not wait for the edits in the queue.
  const write = (content: string) => {
    unawaited(editSubtitle(id, withContent(content), { visit }), 'writing a subtitle')
    unawaited(chooseText(content), 'showing the text')
  }
  // Writes the full set of letters, with the changes laid over the ones now shown. With the switch
  // on, the other subtitles therefore take over size, colours and border together, and not just
  // the value that was touched.
  const change = (changes: Partial<Letters>) => {
    const changedLetters = { ...letters, ...changes }
    unawaited(
      editSubtitle(id, withLetters(changedLetters), { isForAll, visit }),
      'changing letters',
    )
    unawaited(chooseLetters(changedLetters), 'showing the letters')
  }
  const confirm = () => {
    // Turning the switch on writes nothing by itself. If it was the last thing touched, this empty
    // change is what carries the present letters to all subtitles.
    if (isForAll) change({})
    // The padding keeps the leading zeros of the opacity, which comes first: 0x00ffffff is logged
    // as 00ffffff and not as ffffff.
    Logger.addClickEventLog(LogConstant.kActionClickVideoEditWordAddSure, {
      lastfrom: '',
      colour: letters.color.toString(16).padStart(8, '0'),
      word_size: String(letters.fontSize),
      word_du: String(letters.borderWidth),
    })
    leaveSubtitle()
    clearSelection()
  }

  // A stored size of 21 is shown as 16, from 16.8. The slider goes the other way: a progress of
  // 0.2 stores 25, shown as 20. A stored 150 fills the bar, which ends at 1, but still reads 120.
  const shownSize = Math.trunc(letters.fontSize / kShownSize)
  return (
    <section className={styles.panel} aria-label="字幕" ref={measured}>
      <div className={styles.size}>
        <output>{shownSize}</output>
        <VideoEditorProgressBar
          label="字号"
          width={20}
          height={240}
          barStyle="round"
          painterOffset={7.2}
          minProgress={0.03}
          progress={Math.min(letters.fontSize / kShownSize / 100, 1)}
          shown={shownSize}
          onProgress={(progress) => change({ fontSize: progress * 100 * kShownSize })}
        />
        字号
      </div>
      <TextPanelInput
        text={text}
        label="字幕内容"
        field={field}
        onFocus={() => setTab('keyboard')}
        onChanged={write}
        onConfirm={confirm}
      />
      <TextPanelTabs selected={tab} onSelect={setTab} field={field} />
      {tab === 'keyboard' ? (
        <KeyboardSpace />
      ) : (
        <>
          <SubtitleStyle letters={letters} onChange={change} />
          <button
            type="button"
            role="switch"
            aria-checked={isForAll}
            className={styles.forAll}
            onClick={() => setForAll(!isForAll)}
          >
            <img src={imgNoX(`video_editor_text_${isForAll ? 'select' : 'unselect'}`)} alt="" />
            应用到全部字幕
          </button>
        </>
      )}
    </section>
  )
}

/** The ratio of stored font sizes to those that the user sees. */
const kShownSize = 1.25

/**
 * Gathers what the project keeps in two places, size and colour in the text style and the rest on
 * the title itself. Without a text style, size and colour count as 0.
 */
const lettersOf = (title: PMVideoSubtitleItemPart): Letters => ({
  fontSize: title.textStyle?.fontSize ?? 0,
  color: title.textStyle?.color ?? 0,
  fontAlpha: title.fontAlpha,
  borderColor: title.borderColor,
  borderWidth: title.borderWidth,
})
