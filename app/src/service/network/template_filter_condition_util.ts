/**
 * The styles and industries of the template library: built-in ones until the server names its own.
 */

import type { FilterInfo } from '#app/model/filter_condition.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { ServerId } from '#toolkit/json_reader.ts'
import { Notifier } from '#toolkit/notifier.ts'

export interface TemplateFilterInfo extends FilterInfo {
  /** How the templates of an industry are sorted: 0 recommended, 1 hottest, 2 newest. */
  readonly type: number
}

const entry = (id: ServerId, name: string): TemplateFilterInfo => ({ id, name, type: 0 })

const styles: readonly TemplateFilterInfo[] = [
  entry(0n, '全部'),
  entry(60n, '轻松愉快'),
  entry(59n, '动感震撼'),
  entry(58n, '潮流元素'),
  entry(57n, '清新典雅'),
  entry(56n, '撞色快切'),
  entry(55n, '音乐相册'),
  entry(54n, '剧情反转'),
  entry(53n, '吸引注意'),
]

const industries: readonly TemplateFilterInfo[] = [
  entry(0n, '全部'),
  entry(100n, '通用模版'),
  entry(99n, '美妆穿搭'),
  entry(98n, '住房家居'),
  entry(97n, '电商'),
  entry(96n, '金融'),
  entry(95n, '婚恋交友'),
  entry(94n, 'IT消电'),
  entry(93n, '出行旅游'),
  entry(92n, '游戏'),
  entry(91n, '教育培训'),
  entry(90n, '美食饮品'),
  entry(89n, '生活服务'),
]

export interface TemplateFilters {
  readonly styles: readonly TemplateFilterInfo[]
  readonly industries: readonly TemplateFilterInfo[]
}

export const templateFilters = new Notifier<TemplateFilters>({ styles, industries })

/** Called once, at start-up. Lists that the server does not send stay as built in. */
export async function initTemplateFilterList(): Promise<void> {
  const { data } = await HttpService.requestTemplateFilterCondition()
  if (!data) return
  templateFilters.value = {
    styles: named(data.styles) ?? styles,
    industries: named(data.industries) ?? industries,
  }
}

/** The filters that have a name, each once, since a choice is known by its id; null without any. */
function named(filters: readonly FilterInfo[]): readonly TemplateFilterInfo[] | null {
  const entries = filters.filter(({ name }) => name).map(({ id, name }) => entry(id, name))
  const byId = new Map(entries.map((filter) => [filter.id, filter]))
  return byId.size ? [...byId.values()] : null
}
