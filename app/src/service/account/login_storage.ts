/** What the phone remembers of logins, in the place for secrets. */

import {
  readUCUserInfo,
  readUserInfo,
  type UCUserInfo,
  type UserInfo,
  writeUCUserInfo,
} from '#app/service/account/user_info.ts'
import { secureStorage } from '#platform/secure_storage.ts'

const keys = {
  userInfo: 'QAccountManagerUserInfoKey',
  ucUserInfo: 'QAccountManagerUCUserInfoKey',
  previousPhone: 'QAccountManagerPreviousPhoneKey',
  previousAccount: 'QAccountManagerPreviousAccountKey',
  previousType: 'QAccountManagerPreviousTypeKey',
}

export interface StoredUser {
  readonly userInfo: UserInfo
  readonly ucUserInfo: UCUserInfo
}

/** Null unless both halves are there. */
export async function readUser(): Promise<StoredUser | null> {
  const [userInfo, ucUserInfo] = await Promise.all([
    secureStorage.read(keys.userInfo),
    secureStorage.read(keys.ucUserInfo),
  ])
  if (!userInfo || !ucUserInfo) return null
  return {
    userInfo: readUserInfo(JSON.parse(userInfo)),
    ucUserInfo: readUCUserInfo(JSON.parse(ucUserInfo)),
  }
}

export async function writeUser({ userInfo, ucUserInfo }: StoredUser): Promise<void> {
  const { phone } = ucUserInfo
  await Promise.all([
    secureStorage.write(keys.userInfo, JSON.stringify(userInfo)),
    secureStorage.write(keys.ucUserInfo, JSON.stringify(writeUCUserInfo(ucUserInfo))),
    phone !== null && secureStorage.write(keys.previousPhone, phone),
  ])
}

export async function deleteUser(): Promise<void> {
  await Promise.all([
    secureStorage.write(keys.userInfo, null),
    secureStorage.write(keys.ucUserInfo, null),
  ])
}

/** What the login page offers at the next login; a logout leaves it. */
export interface PreviousLogin {
  readonly account: string | null
  readonly phone: string | null
  /** Whether it was by a code in a text message. */
  readonly isAuthCode: boolean
}

export async function previousLogin(): Promise<PreviousLogin> {
  const [account, phone, type] = await Promise.all([
    secureStorage.read(keys.previousAccount),
    secureStorage.read(keys.previousPhone),
    secureStorage.read(keys.previousType),
  ])
  return { account, phone, isAuthCode: type === '1' }
}

export async function rememberLogin(account: string, isAuthCode: boolean): Promise<void> {
  await Promise.all([
    secureStorage.write(keys.previousType, isAuthCode ? '1' : '0'),
    secureStorage.write(keys.previousAccount, account),
  ])
}
