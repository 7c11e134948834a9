import type { RefObject } from 'react'
import styles from '#app/pages/video_editor/text/text_panel_tabs.module.css'

/** The content below the text: the phone's keyboard, or the style of the letters. */
export type TextPanelTab = 'keyboard' | 'style'

interface TextPanelTabsProps {
  readonly selected: TextPanelTab
  readonly onSelect: (tab: TextPanelTab) => void
  /** The field for the text. */
  readonly field: RefObject<HTMLTextAreaElement | null>
}

const tabs = { keyboard: '键盘', style: '样式' } as const

export const TextPanelTabs = ({ selected, onSelect, field }: TextPanelTabsProps) => (
  <div className={styles.tabs}>
    {(['keyboard', 'style'] as const).map((tab) => (
      <button
        type="button"
        key={tab}
        aria-pressed={tab === selected}
        onClick={() => {
          onSelect(tab)
          // Also where this tab is selected already: the keyboard may have been closed meanwhile.
          if (tab === 'keyboard') field.current?.focus({ preventScroll: true })
        }}
      >
        <img src={`assets/images/video_editor_text_sticker_selection_${tab}.webp`} alt="" />
        {tabs[tab]}
      </button>
    ))}
  </div>
)
