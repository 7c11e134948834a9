/** The options chosen in the filters of a page. */

import {
  choose,
  type FilterChoices,
  type FilterModel,
  type FilterOption,
  type FilterParams,
  forget,
  inOrder,
  toParams,
} from '#app/widgets/filter/model/filter_model.ts'
import { Notifier } from '#toolkit/notifier.ts'

export class FilterOptionBloc {
  /** Emits at each choice, also where the same is chosen again. */
  readonly selected = new Notifier<FilterChoices>(new Map())

  applyOption(filter: FilterModel, option: FilterOption): void {
    this.applyAll(choose(this.selected.value, filter, option))
  }

  applyAll(choices: FilterChoices): void {
    this.selected.value = new Map([...choices].map(([key, choice]) => [key, inOrder(choice)]))
  }

  /** Notifies only if one of the filters had a choice. */
  clear(filters: readonly FilterModel[]): void {
    const kept = forget(this.selected.value, filters)
    if (kept.size < this.selected.value.size) this.selected.value = kept
  }

  /** The parameters of a request for a filter; an empty object where nothing is chosen. */
  getSelectedOptionParamsMap(key: string): FilterParams {
    const choice = this.selected.value.get(key)
    return choice ? toParams(choice) : {}
  }
}
