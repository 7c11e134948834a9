/** The advertising accounts of the users. */

import type { User } from '#sample_server/accounts.ts'
import { idOf } from '#sample_server/ids.ts'

export interface AdAccount {
  readonly id: number
  readonly name: string
  /** The heading under which lists of accounts show it: "A" to "Z", "@" or "#". */
  readonly letter: string
  readonly materialCount: number
  /** The industry that it advertises; all industries when it is missing. */
  readonly firstIndustryId?: number | undefined
  /** The number of days for which its ads have been paused. */
  readonly pausedDays?: number | undefined
}

const account = (
  id: number,
  name: string,
  letter: string,
  materialCount: number,
  firstIndustryId?: number,
  pausedDays?: number,
): AdAccount => ({ id, name, letter, materialCount, firstIndustryId, pausedDays })

/** By user. The app opens with the first of them. */
const accountsByUser: Readonly<Record<number, readonly AdAccount[]>> = {
  2100000001: [
    account(18203715, '星野互动传媒', 'X', 45),
    account(18204126, '远岸汽车', 'Y', 6, 1007),
    account(18210933, '山海纪元手游', 'S', 8, 1001),
    account(18217302, '三木设计', 'S', 3, 1009),
    account(18220418, 'ABC Kids 少儿英语', 'A', 6, 1006),
    account(18226057, 'bloom 花艺与婚礼', 'B', 7, 1005),
    account(18231590, 'Moss 彩妆', 'M', 9, 1002),
    account(18238844, 'note 记账', 'N', 5, 1003),
    account(18240271, 'ZERO 数码', 'Z', 0, 1010),
    account(18246609, '@白沙湾', '@', 4, 1008),
    account(18253178, '7号小说馆', '#', 6, 1004),
    account(18259936, '周末去海边', 'Z', 4, 1008, 3),
  ],
  2100000002: [account(18302841, '巷子里火锅', 'X', 7, 1005)],
  2100000003: [account(18307765, '听海民宿', 'T', 4, 1008)],
  2100000004: [account(18311052, '周一帆的小店', 'Z', 9, 1002)],
  2100000006: [account(18318490, '苏禾工作室', 'S', 5, 1004)],
}

export const adAccounts = Object.values(accountsByUser).flat()

export const adAccountsOf = (user: User) => accountsByUser[user.id] ?? []

/** An account as the app reads it. */
export const adAccountInfo = ({ id, name, letter }: AdAccount) => ({
  accountId: idOf(id),
  accountName: name,
  initial: name.slice(0, 1),
  pinyinInitial: letter,
})
