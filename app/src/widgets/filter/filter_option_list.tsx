/*
 * Draws options as buttons and marks the one equal to the current choice; it keeps no state, so a
 * tap is merely reported and the caller decides what it changes. Equality comes from isSameOption,
 * so with nothing chosen an empty option is marked.
 */
import styles from '#app/widgets/filter/filter_option_list.module.css'
import { type FilterOption, isSameOption } from '#app/widgets/filter/model/filter_model.ts'
import { drawEach } from '#toolkit/draw_each.tsx'

interface FilterOptionListProps {
  options: readonly FilterOption[]
  chosen: FilterOption | undefined
  onTap: (option: FilterOption) => void
}

/** A list of options, one in each row. */
export function FilterOptionList({ options, chosen, onTap }: FilterOptionListProps) {
  return drawEach(options, (option) => (
    <button
      type="button"
      className={styles.option}
      aria-pressed={isSameOption(option, chosen)}
      onClick={() => onTap(option)}
    >
      {option.label}
    </button>
  ))
}
