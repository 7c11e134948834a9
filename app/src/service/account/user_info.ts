/** A user's account in this app and at the passport service. */

import { id, type JsonMap, list, mapOf, text } from '#toolkit/json_reader.ts'

export type UserInfo = Readonly<ReturnType<typeof readUserInfo>>
export type UCUserInfo = Readonly<ReturnType<typeof readUCUserInfo>>

/** The kinds of videos that an account may make. */
export type CreationRight = 'VIDEO_EDIT' | 'MAKE_TEMPLATE_VIDEO' | 'MAKE_MICRO_FILM'

export interface LoggedInUser {
  readonly userInfo: UserInfo
  readonly ucUserInfo: UCUserInfo
  /** The server's names of the rights, including those that this app does not know. */
  readonly rights: readonly string[]
}

/** The service token's name in replies, in the storage and as a cookie. */
export const serviceTokenKey = 'brindle.lumex_st'

export function readUserInfo(value: unknown) {
  const map = mapOf(value)
  return { nickName: text(map, 'nickName'), headUrls: list(map, 'headUrls', readAvatar) }
}

const readAvatar = (map: JsonMap) => ({ cdn: text(map, 'cdn'), url: text(map, 'url') })

export const avatarUrl = ({ headUrls }: UserInfo) => headUrls?.find(({ url }) => url)?.url ?? null

export function readUCUserInfo(value: unknown) {
  const map = mapOf(value)
  return {
    unionid: text(map, 'unionid'),
    userId: id(map, 'userId'),
    name: text(map, 'name'),
    headUrl: text(map, 'headUrl'),
    ssecurity: text(map, 'ssecurity'),
    /** The token with which the service token is renewed. */
    passToken: text(map, 'passToken'),
    phone: text(map, 'phone'),
    /** The token by which the app's server knows the user. */
    serviceToken: text(map, serviceTokenKey),
  }
}

/** The cookies by which the servers know a user; null removes one that another user has left. */
export const cookiesOf = (user: UCUserInfo | undefined) => ({
  userId: user?.userId?.toString() ?? null,
  [serviceTokenKey]: user?.serviceToken ?? null,
})

/** The user in the form of a reply of the server, which is also the stored form. */
export const writeUCUserInfo = ({ serviceToken, ...user }: UCUserInfo) => ({
  ...user,
  [serviceTokenKey]: serviceToken,
})

/** Reads the users who share a phone number, and the token that proves its ownership. */
export function readMultiUserInfo(value: unknown) {
  const map = mapOf(value)
  return {
    multiUserToken: text(map, 'multiUserToken'),
    phone: text(map, 'phone'),
    userInfos: list(map, 'userInfos', readUCUserInfo) ?? [],
  }
}
