import type { FilterOption } from '#app/widgets/filter/model/filter_model.ts'

/** Has the options of a filter of two levels, such as industries. */
export interface FilterOptionProvider {
  /** Those of the first level, 0, or the children of one of them. */
  getOptions(request: {
    level: 0 | 1
    parent?: FilterOption | undefined
  }): Promise<readonly FilterOption[]>
  /** How many a level has at most. */
  getMaxOptionCount(): number
}
