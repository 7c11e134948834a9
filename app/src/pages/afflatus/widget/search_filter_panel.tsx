/** The panel for the source and the format of films. Choices apply when they are confirmed. */

import { moreFilterCount, type SortTabBloc } from '#app/blocs/sort_tab_bloc.ts'
import {
  type FilterCondition,
  type FilterInfo,
  unfiltered,
  videoFormats,
  videoSources,
} from '#app/model/filter_condition.ts'
import styles from '#app/pages/afflatus/widget/panels.module.css'
import { ExpandedSection } from '#app/widgets/expanded_section.tsx'
import { OptionChips, PanelButtons } from '#app/widgets/option_chips.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

/**
 * The panel keeps no state of its own: a tap hands `bloc.choose` just the field that changed, and
 * the result comes back through the notifier. `bloc.confirm` needs no argument here, because the
 * choices are already in the bloc.
 */
export function SearchFilterPanel({ bloc }: { bloc: SortTabBloc }) {
  // The options mark `chosen`, which may differ from `applied` until the user confirms. The button
  // compares the two by identity, so it is idle while the state holds one object for both.
  const { applied, chosen } = useNotifier(bloc.state)
  // Counted from `chosen`, so the label follows the taps before they are confirmed. A count of 2
  // gives "确定（已选2）", and 0 leaves the plain "确定".
  const count = moreFilterCount(chosen)
  return (
    <ExpandedSection rows={4}>
      <div data-panel className={styles.more}>
        <Options
          title="视频来源"
          options={videoSources}
          chosen={chosen.videoSource}
          onChoose={(videoSource) => bloc.choose({ videoSource })}
        />
        <Options
          title="视频板式"
          options={videoFormats}
          chosen={chosen.videoFormat}
          onChoose={(videoFormat) => bloc.choose({ videoFormat })}
        />
        <PanelButtons>
          <button type="button" onClick={() => bloc.clearMore()}>
            重置
          </button>
          <button
            type="button"
            className={styles.confirm}
            data-idle={chosen === applied || undefined}
            onClick={() => bloc.confirm()}
          >
            {count ? `确定（已选${count}）` : '确定'}
          </button>
        </PanelButtons>
      </div>
    </ExpandedSection>
  )
}

interface OptionsProps {
  title: string
  options: FilterCondition
  chosen: FilterInfo
  onChoose: (option: FilterInfo) => void
}

/** Options of which one at most is chosen; a second tap clears the choice. */
const Options = ({ title, options, chosen, onChoose }: OptionsProps) => (
  <OptionChips
    title={title}
    names={options.map(({ name }) => name)}
    marked={options.findIndex(({ id }) => id === chosen.id)}
    onTap={(index) => {
      // If the third option is chosen, tapping index 2 yields `unfiltered` and tapping index 0
      // yields the first option. An index without an option clears the choice too.
      const option = options[index]
      onChoose(!option || option.id === chosen.id ? unfiltered : option)
    }}
  />
)
