/** A chip for one sort order of a list of templates. */

import styles from '#app/widgets/filter_sort_type_widget.module.css'

interface FilterSortTypeWidgetProps {
  text: string
  isSelected: boolean
  onTap: () => void
}

export function FilterSortTypeWidget({ text, isSelected, onTap }: FilterSortTypeWidgetProps) {
  return (
    <button type="button" className={styles.chip} aria-pressed={isSelected} onClick={onTap}>
      {text}
    </button>
  )
}
