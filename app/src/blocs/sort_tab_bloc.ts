/** The filters that the user has chosen in the bar over a feed. */

import { Subject } from 'rxjs'
import { type FilterInfo, unfiltered } from '#app/model/filter_condition.ts'
import { updateAfflatusBgState } from '#app/redux/actions.ts'
import { Notifier } from '#toolkit/notifier.ts'

export interface FeedFilter {
  readonly firstIndustry: FilterInfo
  readonly secondIndustry: FilterInfo
  readonly sortOrder: FilterInfo
  readonly videoSource: FilterInfo
  readonly videoFormat: FilterInfo
}

/** The tabs of the bar, each with a panel. "more" holds the sources and formats. */
export type FilterTab = 'industry' | 'sortOrder' | 'more'

export interface SortTabState {
  /** The filter of the feed. */
  readonly applied: FeedFilter
  /**
   * The filter marked in the open panel; the same object as `applied` while nothing is unconfirmed.
   */
  readonly chosen: FeedFilter
  readonly openedTab: FilterTab | null
}

const everything: FeedFilter = {
  firstIndustry: unfiltered,
  secondIndustry: unfiltered,
  sortOrder: unfiltered,
  videoSource: unfiltered,
  videoFormat: unfiltered,
}

const untouched: SortTabState = {
  applied: everything,
  // A copy differs from `applied`, so that the first panel offers to confirm "all".
  chosen: { ...everything },
  openedTab: null,
}

/** The bar whose panel is open. */
let open: SortTabBloc | undefined

/** For a tap on the dimmed area below the panel. */
export const closeOpenTab = (): void => open?.closeTab()

export class SortTabBloc {
  readonly state = new Notifier(untouched)
  /** Emits when the feed is to reload, also after the same filter has been confirmed again. */
  readonly confirmations = new Subject<void>()

  openTab(openedTab: FilterTab): void {
    this.closeTab()
    open = this
    this.state.value = { ...this.state.value, openedTab }
  }

  /** Closes the open panel and drops its unconfirmed choices. */
  closeTab(): void {
    const { applied, openedTab } = this.state.value
    if (openedTab) this.showClosed({ applied, chosen: applied, openedTab: null })
  }

  /** Marks a choice in the open panel, without changing the feed. */
  choose(choice: Partial<FeedFilter>): void {
    const { chosen, ...state } = this.state.value
    this.state.value = { ...state, chosen: { ...chosen, ...choice } }
  }

  /** Applies the choices of the open panel and closes it. */
  confirm(choice: Partial<FeedFilter> = {}): void {
    const applied = { ...this.state.value.chosen, ...choice }
    this.showClosed({ applied, chosen: applied, openedTab: null })
    this.confirmations.next()
  }

  /** Resets the source and the format. */
  clearMore(): void {
    const { applied, chosen } = this.state.value
    if (moreFilterCount(applied) || moreFilterCount(chosen)) {
      this.confirm({ videoSource: unfiltered, videoFormat: unfiltered })
    } else this.closeTab()
  }

  private showClosed(state: SortTabState): void {
    open = undefined
    updateAfflatusBgState(0)
    this.state.value = state
  }
}

export const moreFilterCount = ({ videoSource, videoFormat }: FeedFilter): number =>
  [videoSource, videoFormat].filter(({ id }) => id !== 0n).length

/** The label of a tab for the choice behind it; null while that is "all". */
export function choiceBehind(tab: FilterTab, filter: FeedFilter): string | null {
  const { firstIndustry, secondIndustry, sortOrder } = filter
  if (tab === 'more') return moreFilterCount(filter) ? '筛选' : null
  const choices = tab === 'industry' ? [secondIndustry, firstIndustry] : [sortOrder]
  return choices.find(({ id }) => id !== 0n)?.name ?? null
}
