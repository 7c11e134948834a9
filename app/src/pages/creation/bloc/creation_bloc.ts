/** The template library: a list for each industry, and the panel that filters them. */

import { type FilterInfo, unfiltered } from '#app/model/filter_condition.ts'
import { TemplateList } from '#app/pages/creation/bloc/template_list.ts'
import {
  type TemplateFilters,
  templateFilters,
} from '#app/service/network/template_filter_condition_util.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface TemplateChoice {
  /** Also the place of its tab. */
  readonly industry: number
  readonly style: FilterInfo
}

interface TemplateLibrary {
  /** In the order of the tabs. */
  readonly lists: readonly TemplateList[]
  readonly styles: readonly FilterInfo[]
  /** What the tab shows. */
  readonly choice: TemplateChoice
}

export class CreationBloc {
  /** The creation tab and the pages of its templates share it. */
  static readonly instance = new CreationBloc()

  readonly library = new Notifier<TemplateLibrary>({
    lists: [],
    styles: [],
    choice: { industry: 0, style: unfiltered },
  })
  /** What the open filter panel marks; null while it is closed. */
  readonly panel = new Notifier<TemplateChoice | null>(null)

  constructor() {
    this.offer(templateFilters.value)
    templateFilters.listen((filters) => this.offer(filters))
  }

  selectIndustry(industry: number): void {
    this.show({ ...this.library.value.choice, industry })
  }

  /** Loads what the tab lacks. */
  showList(list: TemplateList): void {
    unawaited(list.loadOnce(this.library.value.choice.style), 'loading templates')
  }

  openPanel(): void {
    this.panel.value = this.library.value.choice
  }

  /** Marks it in the panel; the lists stay as they are. */
  mark(marked: Partial<TemplateChoice>): void {
    if (this.panel.value) this.panel.value = { ...this.panel.value, ...marked }
  }

  /** What was marked is forgotten. */
  closePanel(): void {
    this.panel.value = null
  }

  /** Shows what is marked, fresh from the server. */
  confirm(): void {
    const marked = this.panel.value
    if (!marked) return
    this.closePanel()
    this.show(marked)
    const list = this.library.value.lists[marked.industry]
    if (list) unawaited(list.loadWith(marked.style), 'loading filtered templates')
  }

  /** The server may name its industries late: what stays among them keeps its list and its mark. */
  private offer({ industries, styles }: TemplateFilters): void {
    const { lists: before, choice } = this.library.value
    const lists = industries.map(
      ({ id, name }) =>
        before.find(({ industry }) => industry.id === id && industry.name === name) ??
        new TemplateList({ id, name }),
    )
    const isSame = lists.length === before.length && lists.every((list, i) => list === before[i])
    const moved = ({ industry, style }: TemplateChoice): TemplateChoice => ({
      industry: Math.max(
        0,
        industries.findIndex(({ id }) => id === before[industry]?.industry.id),
      ),
      style: styles.some(({ id }) => id === style.id) ? style : unfiltered,
    })
    if (this.panel.value) this.panel.value = moved(this.panel.value)
    this.library.value = { lists: isSame ? before : lists, styles, choice: moved(choice) }
  }

  private show(choice: TemplateChoice): void {
    this.library.value = { ...this.library.value, choice }
  }
}
