import styles from '#app/pages/video_editor/text/text_panel_tabs.module.css'

/** The content below the text: the phone's keyboard, or the style of the letters. */
export type TextPanelTab = 'keyboard' | 'style'

interface TextPanelTabsProps {
  readonly selected: TextPanelTab
  readonly onSelect: (tab: TextPanelTab) => void
}

const tabs = { keyboard: '键盘', style: '样式' } as const

export const TextPanelTabs = ({ selected, onSelect }: TextPanelTabsProps) => (
  <div className={styles.tabs}>
    {(['keyboard', 'style'] as const).map((tab) => (
      <button
        type="button"
        key={tab}
        aria-pressed={tab === selected}
        onClick={() => tab !== selected && onSelect(tab)}
      >
        <img src={`assets/images/video_editor_text_sticker_selection_${tab}.webp`} alt="" />
        {tabs[tab]}
      </button>
    ))}
  </div>
)
