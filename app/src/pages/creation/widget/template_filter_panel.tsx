/** Comes down over the creation tab: which industry, and which style. */

import { unfiltered } from '#app/model/filter_condition.ts'
import { ExpandedSection } from '#app/pages/afflatus/widget/expanded_section.tsx'
import { CreationBloc } from '#app/pages/creation/bloc/creation_bloc.ts'
import styles from '#app/pages/creation/widget/template_filter_panel.module.css'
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
          <Chips
            title="模版行业"
            names={creation.lists.map(({ industry }) => industry.name)}
            marked={marked.industry}
            onMark={(industry) => creation.mark({ industry })}
          />
          <Chips
            title="模版风格"
            names={creation.styles.map(({ name }) => name)}
            marked={creation.styles.findIndex(({ id }) => id === marked.style.id)}
            onMark={(style) => creation.mark({ style: creation.styles[style] ?? unfiltered })}
          />
          <div className={styles.buttons}>
            <button type="button" onClick={() => creation.closePanel()}>
              取消
            </button>
            <button
              type="button"
              data-changed={hasChanged || undefined}
              onClick={() => creation.confirm()}
            >
              确定
            </button>
          </div>
        </ExpandedSection>
      )}
      <div className={styles.shade}>
        <ShadowBgWidget isShown={marked !== null} onTap={() => creation.closePanel()} />
      </div>
    </div>
  )
}

interface ChipsProps {
  title: string
  names: readonly string[]
  marked: number
  onMark: (index: number) => void
}

/** A tap on the marked one marks the first, which stands for all. */
const Chips = ({ title, names, marked, onMark }: ChipsProps) => (
  <>
    <h3 className={styles.group}>{title}</h3>
    <div className={styles.chips}>
      {names.map((name, index) => (
        <button
          key={name}
          type="button"
          aria-pressed={index === marked}
          onClick={() => onMark(index === marked ? 0 : index)}
        >
          {name}
        </button>
      ))}
    </div>
  </>
)
