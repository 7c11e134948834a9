/** The panel over the creation tab in which the user chooses an industry and a style. */

import { unfiltered } from '#app/model/filter_condition.ts'
import { CreationBloc } from '#app/pages/creation/bloc/creation_bloc.ts'
import styles from '#app/pages/creation/widget/template_filter_panel.module.css'
import { ExpandedSection } from '#app/widgets/expanded_section.tsx'
import { OptionChips, PanelButtons } from '#app/widgets/option_chips.tsx'
import { ShadowBgWidget } from '#app/widgets/shadow_bg_widget.tsx'
import { useBackGuard } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'

const creation = CreationBloc.instance

/**
 * Serves as the back guard while the panel is open: going back closes the panel, and false tells
 * the guard to stay on the page.
 */
function keepPage(): boolean {
  creation.closePanel()
  return false
}

export function TemplateFilterPanel() {
  // Null while the panel is closed. While it is open, this holds the marked industry and style
  // apart from the library's choice, so taps on the chips only change the marks until the user
  // confirms.
  const marked = useNotifier(creation.panel)
  // The guard is set only while the panel is open; with null, going back works as usual.
  useBackGuard(marked ? keepPage : null)
  // The library's styles are renamed because the CSS module already takes that name.
  const { lists, styles: templateStyles, choice } = useNotifier(creation.library)
  // Industries are compared by index and styles by id. Marking another chip and then the first one
  // again gives false, since only the result counts. The value merely sets data-changed on the
  // confirm button, which can be tapped either way.
  const hasChanged =
    marked && (marked.industry !== choice.industry || marked.style.id !== choice.style.id)
  // The layer and its shade stay mounted when the panel is closed; only the section with the chips
  // is removed.
  return (
    <div className={styles.layer} data-open={marked !== null || undefined}>
      {marked && (
        <ExpandedSection rows={4}>
          <h2 className={styles.title}>筛选</h2>
          <OptionChips
            title="模版行业"
            names={lists.map(({ industry }) => industry.name)}
            marked={marked.industry}
            onTap={(tapped) => {
              // A second tap clears the choice: the first industry stands for all.
              creation.mark({ industry: tapped === marked.industry ? 0 : tapped })
            }}
          />
          <OptionChips
            title="模版风格"
            names={templateStyles.map(({ name }) => name)}
            marked={templateStyles.findIndex(({ id }) => id === marked.style.id)}
            onTap={(tapped) => {
              // Undefined if the index has no style; the fallback below then applies.
              const style = templateStyles[tapped]
              const isMarked = style?.id === marked.style.id
              // With the style at index 2 marked, a tap on index 2 gives null and so unfiltered,
              // while a tap on index 1 marks that style.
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
