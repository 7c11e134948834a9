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
  private known: {
    readonly lists: readonly TemplateList[]
    readonly styles: readonly FilterInfo[]
  } | null = null

  /** In the order of the tabs. Industries that the server names later come with the next start. */
  get lists(): readonly TemplateList[] {
    return this.filters.lists
  }

  get styles(): readonly FilterInfo[] {
    return this.filters.styles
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

  private get filters() {
    if (!this.known) {
      const { industries, styles } = templateFilters.value
      this.known = { lists: industries.map((industry) => new TemplateList(industry)), styles }
    }
    return this.known
  }
}
