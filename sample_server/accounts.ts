/** The people who can log in. */

import { type OwnAddress, ownFile } from '#sample_server/addresses.ts'

export type Right = 'VIDEO_EDIT' | 'MAKE_MICRO_FILM' | 'MAKE_TEMPLATE_VIDEO'

export interface User {
  readonly id: number
  readonly name: string
  readonly portrait: OwnAddress
  /** An account without a profile can log in, but was never registered as an advertiser. */
  readonly hasProfile: boolean
  readonly rights: readonly Right[]
}

export interface Account {
  readonly phone: string
  readonly email: string
  readonly password: string
  readonly users: readonly User[]
  readonly needsCaptcha: boolean
  /** The description on the overview page. */
  readonly note: string
}

const allRights: readonly Right[] = ['VIDEO_EDIT', 'MAKE_MICRO_FILM', 'MAKE_TEMPLATE_VIDEO']

const user = (id: number, name: string, details: Partial<User> = {}): User => ({
  id,
  name,
  portrait: ownFile(`portraits/portrait_${((id - 1) % 8) + 1}.png`),
  hasProfile: true,
  rights: allRights,
  ...details,
})

const account = (digit: number, note: string, users: User[], needsCaptcha = false): Account => ({
  phone: `1380000000${digit}`,
  email: `user${digit}@plumo.example`,
  password: `plumo-${digit}`,
  users,
  needsCaptcha,
  note,
})

export const accounts: readonly Account[] = [
  account(1, '什么都可以做', [user(2100000001, '林晓晴')]),
  account(2, '一个手机号，两个账号', [
    user(2100000002, '巷子里火锅'),
    user(2100000003, '听海民宿'),
  ]),
  account(3, '登录时需要安全验证', [user(2100000004, '周一帆')], true),
  account(4, '没有注册成为广告主', [user(2100000005, '陈默', { hasProfile: false, rights: [] })]),
  account(5, '只能剪辑视频', [user(2100000006, '苏禾', { rights: ['VIDEO_EDIT'] })]),
]

export const users = accounts.flatMap((account) => account.users)

/** The code that every text message carries. */
export const smsCode = '246810'
