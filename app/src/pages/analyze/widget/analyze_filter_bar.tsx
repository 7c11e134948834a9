/** The filters for materials: time, industry and figures. */

import { PMHDivider, PMVDivider } from '#app/components/standard/standard_divider_widget.tsx'
import {
  consumptionPeriod,
  creationTime,
  firstIndustry,
  moreFilters,
  secondIndustry,
} from '#app/pages/analyze/bloc/analyze_filters.ts'
import { IndustryOptionsProvider } from '#app/pages/analyze/industry_options_provider.ts'
import styles from '#app/pages/analyze/widget/analyze_filter_bar.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import type { FilterOptionBloc } from '#app/widgets/filter/bloc/filter_option_bloc.ts'
import { FilterBar } from '#app/widgets/filter/filter_bar.tsx'
import { FilterBarItemWidget } from '#app/widgets/filter/filter_bar_item_widget.tsx'
import { FilterCascadeDropDownWidget } from '#app/widgets/filter/filter_cascade_dropdown_widget.tsx'
import { FilterMultiFiltersDropDownWidget } from '#app/widgets/filter/filter_multi_filters_dropdown_widget.tsx'
import { FilterSingleDropDownWidget } from '#app/widgets/filter/filter_single_dropdown_widget.tsx'
import type { FilterBarModel } from '#app/widgets/filter/model/filter_bar_model.ts'

/**
 * Built once for the module, so the bars share these descriptions, while the chosen options belong
 * to the bloc given to each bar. `defaultName` is also the React key and must stay unique. The
 * industry entry lists just the first level in `filters`, although its dropdown is given both
 * levels.
 */
const items: readonly FilterBarModel[] = [
  {
    defaultName: '昨日消耗',
    filters: [consumptionPeriod],
    dropdown: <FilterSingleDropDownWidget filter={consumptionPeriod} />,
  },
  {
    defaultName: '行业选择',
    filters: [firstIndustry],
    dropdown: (
      <FilterCascadeDropDownWidget
        firstFilter={firstIndustry}
        secondFilter={secondIndustry}
        provider={IndustryOptionsProvider.instance}
      />
    ),
  },
  {
    defaultName: '创建时间',
    filters: [creationTime],
    dropdown: <FilterSingleDropDownWidget filter={creationTime} />,
  },
]

/**
 * Kept apart from `items` because it stands behind the vertical line and has icons of its own. The
 * bar item and the dropdown take the same `moreFilters`, so a filter added there reaches both.
 */
const more: FilterBarModel = {
  defaultName: '筛选',
  filters: moreFilters,
  dropdown: <FilterMultiFiltersDropDownWidget filters={moreFilters} />,
}

/**
 * Two of the icons are finished elements, but the checked one is a function, because its content
 * depends on a number known only when it is drawn.
 */
const moreIcons = {
  openIcon: <img src={imgNoX('ic_more_filter_expanded')} alt="" width={16} height={16} />,
  checkedIcon: (filters: number) => <span className={styles.badge}>{filters}</span>,
  normalIcon: <img src={imgNoX('ic_more_filter_normal')} alt="" width={16} height={16} />,
}

/**
 * The bloc is handed to `FilterBar` alone; the items inside get no bloc as a prop, so they belong
 * within the bar.
 */
export const AnalyzeFilterBar = ({ filters }: { filters: FilterOptionBloc }) => (
  <>
    <FilterBar optionBloc={filters}>
      {items.map((item) => (
        <FilterBarItemWidget key={item.defaultName} item={item} />
      ))}
      <div className={styles.line}>
        <PMVDivider />
      </div>
      <div className={styles.more}>
        <FilterBarItemWidget item={more} iconSpacing={4} customIcon={moreIcons} />
      </div>
    </FilterBar>
    <PMHDivider />
  </>
)
