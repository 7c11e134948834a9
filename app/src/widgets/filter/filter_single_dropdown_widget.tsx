/** A panel of one filter: a tap chooses an option and closes the panel. */

import { useFilterBar } from '#app/widgets/filter/filter_bar.tsx'
import { FilterOptionList } from '#app/widgets/filter/filter_option_list.tsx'
import { chosenOption, type FilterModel } from '#app/widgets/filter/model/filter_model.ts'
import { useNotifier } from '#toolkit/notifier.ts'

export function FilterSingleDropDownWidget({ filter }: { filter: FilterModel }) {
  const { optionBloc, close } = useFilterBar()
  return (
    <FilterOptionList
      options={filter.options ?? []}
      chosen={chosenOption(useNotifier(optionBloc.selected), filter)}
      onTap={(option) => {
        optionBloc.applyOption(filter, option)
        close()
      }}
    />
  )
}
