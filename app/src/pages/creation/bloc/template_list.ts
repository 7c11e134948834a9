/** The templates of one industry, page by page. */

import { CursorList } from '#app/blocs/cursor_list.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { type FilterInfo, unfiltered } from '#app/model/filter_condition.ts'
import type { MvInfo } from '#app/model/mv_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { CursorPage, OnCopy } from '#app/service/network/server_call.ts'
import { Notifier } from '#toolkit/notifier.ts'

/**
 * One way to sort the templates. Its three names differ in use: `title` is the text for the user.
 */
interface TemplateOrder {
  readonly title: string
  /** The name of the order in the records. */
  readonly recordedAs: string
  /** The server's name of the order. */
  readonly sortType: string
}

/**
 * The first entry is the order a new list starts with.
 */
export const templateOrders = [
  { title: '推荐', recordedAs: '默认', sortType: 'onlineTime' },
  { title: '最热', recordedAs: '最热', sortType: 'hot' },
  { title: '最新', recordedAs: '最新', sortType: 'time' },
] as const satisfies readonly TemplateOrder[]

/**
 * Keeps one order and one style for its industry. Both go into every request, so a change of
 * either must outdate what is loaded before the first page is fetched again.
 */
export class TemplateList extends CursorList<MvInfo> {
  readonly order = new Notifier<TemplateOrder>(templateOrders[0])
  /**
   * Null until the first `loadWith`.
   */
  private style: FilterInfo | null = null

  constructor(readonly industry: FilterInfo) {
    super()
  }

  /** Loads the first page, unless the list has been loaded with this style. */
  async loadOnce(style: FilterInfo): Promise<void> {
    // A list that came back empty, or whose first load failed, does not count as loaded and is
    // requested again.
    const hasBeenLoaded = this.items.length > 0 || this.content.value.isLoading
    if (!hasBeenLoaded || style.id !== this.style?.id) await this.loadWith(style)
  }

  async loadWith(style: FilterInfo): Promise<void> {
    // Loading again with the same style skips this and is a plain refresh.
    if (style.id !== this.style?.id) this.outdate()
    this.style = style
    await this.getNewData()
  }

  override async getNewData(): Promise<void> {
    const params = {
      模版行业: this.industry.name,
      排序方式: this.order.value.recordedAs,
      模版风格: (this.style ?? unfiltered).name,
    }
    // Recorded ahead of the request, so that failed loads are counted too.
    Logger.addElementShowEventLog(LogConstant.kElementProduct, { ignoreStorageKey: true, params })
    await super.getNewData()
  }

  async sort(order: TemplateOrder): Promise<void> {
    this.order.value = order
    // `loadWith` will not do this, as the style stays the same. Before the first load there is no
    // style; then the order is just kept for that load.
    this.outdate()
    if (this.style) await this.loadWith(this.style)
  }

  protected override idOf({ id }: MvInfo) {
    return id
  }

  /**
   * Reads style and order at the time of the call. Without a style it sends the class id 0.
   */
  protected override requestFrom(pcursor: string, onCopy?: OnCopy<CursorPage<MvInfo>>) {
    return HttpService.requestTemplatesByFilterCondition({
      pcursor,
      industryId: this.industry.id,
      classId: this.style?.id ?? 0n,
      sortType: this.order.value.sortType,
      onCopy,
    })
  }
}
