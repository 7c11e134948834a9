/** The template library: a list for each industry, and the panel that filters them. */

import { type FilterInfo, unfiltered } from '#app/model/filter_condition.ts'
import { TemplateList } from '#app/pages/creation/bloc/template_list.ts'
import {
  type TemplateFilters,
  templateFilters,
} from '#app/service/network/template_filter_condition_util.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface TemplateChoice {
  /** The index of the industry, which is also the index of its tab. */
  readonly industry: number
  readonly style: FilterInfo
}

interface TemplateLibrary {
  /** The lists of templates in the order of their tabs. */
  readonly lists: readonly TemplateList[]
  readonly styles: readonly FilterInfo[]
  /** The industry and the style that the tab shows. */
  readonly choice: TemplateChoice
}

export class CreationBloc {
  /** Shared by the creation tab and the pages of its templates. */
  static readonly instance = new CreationBloc()

  readonly library = new Notifier<TemplateLibrary>({
    lists: [],
    styles: [],
    choice: { industry: 0, style: unfiltered },
  })
  /** The choice marked in the open filter panel; null while it is closed. */
  readonly panel = new Notifier<TemplateChoice | null>(null)

  constructor() {
    this.offer(templateFilters.value)
    templateFilters.listen((filters) => this.offer(filters))
  }

  selectIndustry(industry: number): void {
    this.show({ ...this.library.value.choice, industry })
  }

  /** Loads the list unless it has been loaded with the chosen style. */
  showList(list: TemplateList): void {
    unawaited(list.loadOnce(this.library.value.choice.style), 'loading templates')
  }

  openPanel(): void {
    this.panel.value = this.library.value.choice
  }

  /** Marks a choice in the panel, without changing the lists. */
  mark(marked: Partial<TemplateChoice>): void {
    if (this.panel.value) this.panel.value = { ...this.panel.value, ...marked }
  }

  /** Closes the panel and drops the marked choice. */
  closePanel(): void {
    this.panel.value = null
  }

  /** Applies the marked choice, and reloads the list. */
  confirm(): void {
    const marked = this.panel.value
    if (!marked) return
    this.closePanel()
    this.show(marked)
    const list = this.library.value.lists[marked.industry]
    if (list) unawaited(list.loadWith(marked.style), 'loading filtered templates')
  }

  /**
   * Replaces the industries when the server's arrive. Those that stay keep their lists, and the
   * choice.
   */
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
