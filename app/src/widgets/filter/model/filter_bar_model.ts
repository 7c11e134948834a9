import type { ReactNode } from 'react'
import type { FilterModel } from '#app/widgets/filter/model/filter_model.ts'

/** One item of a filter bar. */
export interface FilterBarModel {
  /** Its label as long as no single choice names it. */
  readonly defaultName: string
  /** With exactly one filter, the item is named after the option chosen. */
  readonly filters: readonly FilterModel[]
  /** The panel that it opens. */
  readonly dropdown: ReactNode
}
