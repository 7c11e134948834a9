import type { ReactNode } from 'react'
import type { FilterModel } from '#app/widgets/filter/model/filter_model.ts'

/** One item of a filter bar. */
export interface FilterBarModel {
  /** The label while no option gives the item its name. */
  readonly defaultName: string
  /** With exactly one filter, the item is named after the option chosen. */
  readonly filters: readonly FilterModel[]
  /** The panel that the item opens. */
  readonly dropdown: ReactNode
}
