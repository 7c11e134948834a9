/** Stores logins on the phone: secrets in the secure storage, rights among the settings. */

import {
  type CreationRight,
  type LoggedInUser,
  readUCUserInfo,
  readUserInfo,
  writeUCUserInfo,
} from '#app/service/account/user_info.ts'
import { preferences } from '#platform/preferences.ts'
import { secureStorage } from '#platform/secure_storage.ts'
import { parseJson, writeJson } from '#toolkit/json_text.ts'

const keys = {
  userInfo: 'QAccountManagerUserInfoKey',
  ucUserInfo: 'QAccountManagerUCUserInfoKey',
  previousPhone: 'QAccountManagerPreviousPhoneKey',
  previousAccount: 'QAccountManagerPreviousAccountKey',
  previousType: 'QAccountManagerPreviousTypeKey',
}

const rightKeys: Readonly<Record<CreationRight, string>> = {
  VIDEO_EDIT: 'QAccountManagerVideoEditPermissionKey',
  MAKE_TEMPLATE_VIDEO: 'QAccountManagerTemplatePermissionKey',
  MAKE_MICRO_FILM: 'QAccountManagerMicroFilmPermissionKey',
}

/** The name of the channel between the app's windows on this phone, which share the storage. */
export const kLoginChanges = 'login'
let otherWindows: BroadcastChannel | undefined

/** `onChange` is called when another window has stored a login, a logout or new tokens. */
export function followOtherWindows(onChange: () => void): void {
  otherWindows ??= new BroadcastChannel(kLoginChanges)
  otherWindows.onmessage = onChange
}

/** Null unless all parts of the login are stored. */
export async function readUser(): Promise<LoggedInUser | null> {
  const [userInfo, ucUserInfo, settings] = await Promise.all([
    secureStorage.read(keys.userInfo),
    secureStorage.read(keys.ucUserInfo),
    preferences.readAll(),
  ])
  if (!userInfo || !ucUserInfo) return null
  return {
    userInfo: readUserInfo(parseJson(userInfo)),
    ucUserInfo: readUCUserInfo(parseJson(ucUserInfo)),
    rights: Object.entries(rightKeys).flatMap(([right, key]) => (settings[key] ? right : [])),
  }
}

/** Stores changes of the logged-in user, unless another window has logged that user out. */
export async function updateUser(user: LoggedInUser): Promise<void> {
  const stored = await readUser()
  if (stored?.ucUserInfo.userId !== user.ucUserInfo.userId) return
  await writeUser(user)
  otherWindows?.postMessage(null)
}

async function writeUser({ userInfo, ucUserInfo, rights }: LoggedInUser): Promise<void> {
  const { phone } = ucUserInfo
  await Promise.all([
    secureStorage.write(keys.ucUserInfo, writeJson(writeUCUserInfo(ucUserInfo))),
    phone !== null && secureStorage.write(keys.previousPhone, phone),
    writeRights(rights),
  ])
  await secureStorage.write(keys.userInfo, writeJson(userInfo))
}

/**
 * Deletes the profile first and writes it last. If the phone ends the app in between, nobody is
 * logged in, and no user gets the rights of another.
 */
export async function replaceUser(user: LoggedInUser | null): Promise<void> {
  await secureStorage.write(keys.userInfo, null)
  if (user) await writeUser(user)
  else await Promise.all([secureStorage.write(keys.ucUserInfo, null), writeRights([])])
  otherWindows?.postMessage(null)
}

const writeRights = (rights: readonly string[]) =>
  Promise.all(
    Object.entries(rightKeys).map(([right, key]) => preferences.write(key, rights.includes(right))),
  )

/** The last login, which the login page offers again. A logout keeps it. */
export interface PreviousLogin {
  readonly account: string | null
  readonly phone: string | null
  /** Whether the user logged in with a code from a text message. */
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

export async function rememberLogin({
  account,
  isAuthCode,
}: Omit<PreviousLogin, 'phone'>): Promise<void> {
  await Promise.all([
    secureStorage.write(keys.previousType, isAuthCode ? '1' : '0'),
    secureStorage.write(keys.previousAccount, account),
  ])
}
