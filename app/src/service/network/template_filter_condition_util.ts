/**
 * The styles and industries of the template library: built-in ones until the server names its own.
 */

import type { FilterInfo } from '#app/model/filter_condition.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { Notifier } from '#toolkit/notifier.ts'

export interface TemplateFilterInfo extends FilterInfo {
  /** How the templates of an industry are sorted: 0 recommended, 1 hottest, 2 newest. */
  readonly type: number
}

const entry = (id: number, name: string): TemplateFilterInfo => ({ id, name, type: 0 })

const styles: readonly TemplateFilterInfo[] = [
  entry(0, '全部'),
  entry(60, '轻松愉快'),
  entry(59, '动感震撼'),
  entry(58, '潮流元素'),
  entry(57, '清新典雅'),
  entry(56, '撞色快切'),
  entry(55, '音乐相册'),
  entry(54, '剧情反转'),
  entry(53, '吸引注意'),
]

const industries: readonly TemplateFilterInfo[] = [
  entry(0, '全部'),
  entry(100, '通用模版'),
  entry(99, '美妆穿搭'),
  entry(98, '住房家居'),
  entry(97, '电商'),
  entry(96, '金融'),
  entry(95, '婚恋交友'),
  entry(94, 'IT消电'),
  entry(93, '出行旅游'),
  entry(92, '游戏'),
  entry(91, '教育培训'),
  entry(90, '美食饮品'),
  entry(89, '生活服务'),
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

/** The filters that have a name; null if there are none. */
function named(filters: readonly FilterInfo[]): readonly TemplateFilterInfo[] | null {
  const entries = filters.filter(({ name }) => name).map(({ id, name }) => entry(id, name))
  return entries.length ? entries : null
}
