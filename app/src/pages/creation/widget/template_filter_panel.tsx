/** Comes down over the creation tab: which industry, and which style. */

import { unfiltered } from '#app/model/filter_condition.ts'
import { CreationBloc } from '#app/pages/creation/bloc/creation_bloc.ts'
import styles from '#app/pages/creation/widget/template_filter_panel.module.css'
import { ExpandedSection } from '#app/widgets/expanded_section.tsx'
import { OptionChips, PanelButtons } from '#app/widgets/option_chips.tsx'
import { ShadowBgWidget } from '#app/widgets/shadow_bg_widget.tsx'
import { useStream } from '#toolkit/use_stream.ts'

const creation = CreationBloc.instance

export function TemplateFilterPanel() {
  const marked = useStream(creation.panel)
  const shown = useStream(creation.choice)
  const hasChanged =
    marked && (marked.industry !== shown.industry || marked.style.id !== shown.style.id)
  return (
    <div className={styles.layer} data-open={marked !== null || undefined}>
      {marked && (
        <ExpandedSection rows={4}>
          <h2 className={styles.title}>筛选</h2>
          <OptionChips
            title="模版行业"
            names={creation.lists.map(({ industry }) => industry.name)}
            marked={marked.industry}
            onTap={(tapped) => {
              // The marked one gives way to the first, which stands for all.
              creation.mark({ industry: tapped === marked.industry ? 0 : tapped })
            }}
          />
          <OptionChips
            title="模版风格"
            names={creation.styles.map(({ name }) => name)}
            marked={creation.styles.findIndex(({ id }) => id === marked.style.id)}
            onTap={(tapped) => {
              const style = creation.styles[tapped]
              const isMarked = style?.id === marked.style.id
              creation.mark({ style: (isMarked ? null : style) ?? unfiltered })
            }}
          />
          <PanelButtons>
            <button type="button" onClick={() => creation.closePanel()}>
              取消
            </button>
            <button
              type="button"
              className={styles.confirm}
              data-changed={hasChanged || undefined}
              onClick={() => creation.confirm()}
            >
              确定
            </button>
          </PanelButtons>
        </ExpandedSection>
      )}
      <div className={styles.shade}>
        <ShadowBgWidget isShown={marked !== null} onTap={() => creation.closePanel()} />
      </div>
    </div>
  )
}
