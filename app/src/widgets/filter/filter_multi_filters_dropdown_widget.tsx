/** A panel of several filters. Choices and typed bounds are applied when the user confirms them. */

import { useState } from 'react'
import { PMHDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { WholeWords } from '#app/components/standard/whole_words.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { useFilterBar } from '#app/widgets/filter/filter_bar.tsx'
import styles from '#app/widgets/filter/filter_multi_filters_dropdown_widget.module.css'
import { FilterRangeInputWidget } from '#app/widgets/filter/filter_range_input_widget.tsx'
import {
  choose,
  chosenOption,
  type FilterModel,
  type FilterOption,
  filterKey,
  forget,
  isEmptyOption,
  isSameOption,
} from '#app/widgets/filter/model/filter_model.ts'

/**
 * The sections edit a draft, and the bloc hears of it only through the two buttons. Closing the
 * panel in any other way drops the draft, because reopening the item mounts a new panel that
 * starts again from the bloc.
 */
export function FilterMultiFiltersDropDownWidget({ filters }: { filters: readonly FilterModel[] }) {
  const { optionBloc, close } = useFilterBar()
  // Copied once, on mounting; later changes in the bloc are not followed. The draft holds the
  // choices of the whole bar, not only those of `filters`.
  const [draft, setDraft] = useState(optionBloc.selected.value)
  return (
    <>
      <div className={styles.filters}>
        {filters.map((filter) => (
          <FilterSection
            key={filterKey(filter)}
            filter={filter}
            chosen={chosenOption(draft, filter)}
            onChoose={(option) => setDraft((before) => choose(before, filter, option))}
          />
        ))}
      </div>
      <PMHDivider />
      <div className={styles.buttons}>
        <button
          type="button"
          onClick={() => {
            // Resetting takes effect at once, without confirmation, and leaves the panel open. The
            // draft has to be cleared as well, or confirming afterwards would bring the old
            // choices back. Choices of filters outside this panel stay in the draft.
            setDraft(forget(draft, filters))
            optionBloc.clear(filters)
          }}
        >
          重置
        </button>
        <button
          type="button"
          className={styles.confirm}
          onClick={() => {
            // Passes on the complete map, so the choices that the draft took over from the bar's
            // other filters are included unchanged.
            optionBloc.applyAll(draft)
            close()
          }}
        >
          确定
        </button>
      </div>
    </>
  )
}

/**
 * A section holds only its folded state. The choice comes from the draft and goes back through
 * onChoose, for tapped options and typed bounds alike.
 */
interface FilterSectionProps {
  filter: FilterModel
  chosen: FilterOption | undefined
  onChoose: (option: FilterOption) => void
}

function FilterSection({ filter, chosen, onChoose }: FilterSectionProps) {
  // Labels serve as React keys for the buttons below, so they must be unique within a filter.
  const { title, options = [], collapsible = false } = filter
  // Only the initial state: a collapsible section starts folded if its choice is missing or empty.
  // Choosing or resetting later neither folds nor unfolds it.
  const [isExpanded, setExpanded] = useState(!collapsible || !isEmptyOption(chosen))
  return (
    <section className={styles.section} data-expanded={isExpanded || undefined}>
      {collapsible ? (
        <button
          type="button"
          className={styles.title}
          aria-expanded={isExpanded}
          onClick={() => setExpanded(!isExpanded)}
        >
          {title}
          <img src={imgNoX('ic_expand')} alt="" width={16} height={16} />
        </button>
      ) : (
        <div className={styles.title}>{title}</div>
      )}
      <div className={styles.body} inert={!isExpanded}>
        <div className={styles.clip}>
          <div className={styles.options}>
            {'startParamName' in filter && filter.rangeInputEnabled && (
              <FilterRangeInputWidget filter={filter} chosen={chosen} onChange={onChoose} />
            )}
            {options.map((option) => (
              <button
                key={option.label}
                type="button"
                className={`${styles.option} ${'paramName' in filter ? styles.pill : ''}`}
                style={{ fontSize: option.label.length > 4 ? 11 : 12 }}
                aria-pressed={isSameOption(option, chosen)}
                onClick={() => onChoose(option)}
              >
                <WholeWords text={option.label} />
              </button>
            ))}
          </div>
        </div>
      </div>
    </section>
  )
}
