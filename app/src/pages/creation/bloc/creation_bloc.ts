/** The template library: a list for each industry, and the panel that filters them. */

import { BehaviorSubject } from 'rxjs'
import { type FilterInfo, unfiltered } from '#app/model/filter_condition.ts'
import { TemplateList } from '#app/pages/creation/bloc/template_list.ts'
import { templateFilters } from '#app/service/network/template_filter_condition_util.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface TemplateChoice {
  /** Also the place of its tab. */
  readonly industry: number
  readonly style: FilterInfo
}

export class CreationBloc {
  /** The creation tab and the pages of its templates share it. */
  static readonly instance = new CreationBloc()

  /** What the tab shows. */
  readonly choice = new BehaviorSubject<TemplateChoice>({ industry: 0, style: unfiltered })
  /** What the open filter panel marks; null while it is closed. */
  readonly panel = new BehaviorSubject<TemplateChoice | null>(null)
  /** In the order of the tabs. They change only together with `choice`. */
  lists: readonly TemplateList[] = []
  styles: readonly FilterInfo[] = []

  constructor() {
    templateFilters.subscribe(({ industries, styles }) => this.offer(industries, styles))
  }

  selectIndustry(industry: number): void {
    this.choice.next({ ...this.choice.value, industry })
  }

  /** Loads what the tab lacks. */
  showList(list: TemplateList): void {
    unawaited(list.loadOnce(this.choice.value.style), 'loading templates')
  }

  openPanel(): void {
    this.panel.next(this.choice.value)
  }

  /** Marks it in the panel; the lists stay as they are. */
  mark(marked: Partial<TemplateChoice>): void {
    if (this.panel.value) this.panel.next({ ...this.panel.value, ...marked })
  }

  /** What was marked is forgotten. */
  closePanel(): void {
    this.panel.next(null)
  }

  /** Shows what is marked, fresh from the server. */
  confirm(): void {
    const marked = this.panel.value
    if (!marked) return
    this.closePanel()
    this.choice.next(marked)
    const list = this.lists[marked.industry]
    if (list) unawaited(list.loadWith(marked.style), 'loading filtered templates')
  }

  /** The server may name its industries late: what stays among them keeps its list and its mark. */
  private offer(industries: readonly FilterInfo[], styles: readonly FilterInfo[]): void {
    const before = this.lists
    const lists = industries.map(
      ({ id, name }) =>
        before.find(({ industry }) => industry.id === id && industry.name === name) ??
        new TemplateList({ id, name }),
    )
    const isSame = lists.length === before.length && lists.every((list, i) => list === before[i])
    if (!isSame) this.lists = lists
    this.styles = styles
    const moved = ({ industry, style }: TemplateChoice): TemplateChoice => ({
      industry: Math.max(
        0,
        industries.findIndex(({ id }) => id === before[industry]?.industry.id),
      ),
      style: styles.some(({ id }) => id === style.id) ? style : unfiltered,
    })
    if (this.panel.value) this.panel.next(moved(this.panel.value))
    this.choice.next(moved(this.choice.value))
  }
}
