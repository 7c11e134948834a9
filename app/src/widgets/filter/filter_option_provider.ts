import type { FilterOption } from '#app/widgets/filter/model/filter_model.ts'

/** Supplies the options of a filter of two levels, such as industries. */
export interface FilterOptionProvider {
  /** The options of level 0, or the children of one of them. */
  getOptions(request: {
    level: 0 | 1
    parent?: FilterOption | undefined
  }): Promise<readonly FilterOption[]>
  /** The largest number of options in a level. */
  getMaxOptionCount(): number
}
