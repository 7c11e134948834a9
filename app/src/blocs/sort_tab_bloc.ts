/** What the user has chosen in the filter bar over a feed. */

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

/** Each opens a panel; the last one that of the sources and formats. */
export type FilterTab = 'industry' | 'sortOrder' | 'more'

export interface SortTabState {
  /** What the feed follows. */
  readonly applied: FeedFilter
  /** What the open panel marks; the same object as `applied` when there is nothing to confirm. */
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
  // A copy, so that the first panel offers to confirm that it is to be all.
  chosen: { ...everything },
  openedTab: null,
}

export class SortTabBloc {
  readonly state = new Notifier(untouched)
  /** Each tells the feed to begin anew, also where the same has been confirmed again. */
  readonly confirmations = new Subject<void>()

  openTab(openedTab: FilterTab): void {
    this.closeTab()
    this.state.value = { ...this.state.value, openedTab }
  }

  /** Closes the open panel; what was not confirmed in it is forgotten. */
  closeTab(): void {
    const { applied, openedTab } = this.state.value
    if (openedTab) this.showClosed({ applied, chosen: applied, openedTab: null })
  }

  /** Marks it in the open panel; the feed stays as it is. */
  choose(choice: Partial<FeedFilter>): void {
    const { chosen, ...state } = this.state.value
    this.state.value = { ...state, chosen: { ...chosen, ...choice } }
  }

  /** Applies what the open panel marks, and the last choice in it, and closes it. */
  confirm(choice: Partial<FeedFilter> = {}): void {
    const applied = { ...this.state.value.chosen, ...choice }
    this.showClosed({ applied, chosen: applied, openedTab: null })
    this.confirmations.next()
  }

  /** Gives up the source and the format. */
  clearMore(): void {
    const { applied, chosen } = this.state.value
    if (moreFilterCount(applied) || moreFilterCount(chosen)) {
      this.confirm({ videoSource: unfiltered, videoFormat: unfiltered })
    } else this.closeTab()
  }

  /** Begins as a new filter bar, without a word to the feed. */
  reset(): void {
    this.showClosed(untouched)
  }

  private showClosed(state: SortTabState): void {
    updateAfflatusBgState(0)
    this.state.value = state
  }
}

export const moreFilterCount = ({ videoSource, videoFormat }: FeedFilter): number =>
  [videoSource, videoFormat].filter(({ id }) => id !== 0).length

/** What a tab of the bar says of the choice behind it; null while that is "all". */
export function choiceBehind(tab: FilterTab, filter: FeedFilter): string | null {
  const { firstIndustry, secondIndustry, sortOrder } = filter
  if (tab === 'more') return moreFilterCount(filter) ? '筛选' : null
  const choices = tab === 'industry' ? [secondIndustry, firstIndustry] : [sortOrder]
  return choices.find(({ id }) => id !== 0)?.name ?? null
}
