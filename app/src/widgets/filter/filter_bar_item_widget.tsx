/** An item of a filter bar: names what has been chosen, and opens the panel to choose from. */

import type { ReactNode } from 'react'
import { imgNoX } from '#app/utils/asset_utils.ts'
import * as QLog from '#app/utils/q_log.ts'
import { useFilterBar } from '#app/widgets/filter/filter_bar.tsx'
import styles from '#app/widgets/filter/filter_bar_item_widget.module.css'
import type { FilterBarModel } from '#app/widgets/filter/model/filter_bar_model.ts'
import { chosenOption, isEmptyOption } from '#app/widgets/filter/model/filter_model.ts'
import { useNotifier } from '#toolkit/notifier.ts'

interface CustomIcon {
  readonly openIcon: ReactNode
  /** The icon while something is chosen; `filters` counts the item's filters with a choice. */
  readonly checkedIcon: (filters: number) => ReactNode
  readonly normalIcon: ReactNode
}

interface FilterBarItemWidgetProps {
  item: FilterBarModel
  /** In place of the arrow. */
  customIcon?: CustomIcon
  iconSpacing?: number
}

export function FilterBarItemWidget({
  item,
  customIcon,
  iconSpacing = 10,
}: FilterBarItemWidgetProps) {
  const { optionBloc, openItem, open, close } = useFilterBar()
  const selected = useNotifier(optionBloc.selected)
  const chosen = item.filters
    .map((filter) => chosenOption(selected, filter))
    .filter((option) => !isEmptyOption(option))
  const label = (item.filters.length === 1 && chosen[0]?.label) || item.defaultName
  const isOpen = item === openItem
  // An option with the same name as the item is its default.
  const isMarked = isOpen || (chosen.length > 0 && label !== item.defaultName)

  const icon = () => {
    if (!customIcon)
      return <img src={imgNoX(arrow(isOpen, isMarked))} alt="" width={7} height={5} />
    if (isOpen) return customIcon.openIcon
    return chosen.length > 0 ? customIcon.checkedIcon(chosen.length) : customIcon.normalIcon
  }
  return (
    <button
      type="button"
      className={styles.item}
      style={{ gap: iconSpacing }}
      data-marked={isMarked || undefined}
      aria-expanded={isOpen}
      onClick={() => {
        QLog.d(`filterItem tapped: ${item.defaultName}`, 'FilterBarItem')
        if (isOpen) close()
        else open(item)
      }}
    >
      <span>{label}</span>
      {icon()}
    </button>
  )
}

function arrow(isOpen: boolean, isMarked: boolean) {
  if (isOpen) return 'ic_afflatus_filter_selected_open_icon'
  return `ic_afflatus_filter_${isMarked ? 'selected' : 'unselected'}_close_icon`
}
