/** Shows the logged-in user, without secrets that would let others log in as that user. */

import { AccountManager } from '#app/service/account/account_manager.ts'
import { avatarUrl } from '#app/service/account/user_info.ts'
import { type BaseKeyValue, InfoList } from '#packages/q_debug_tools/index.ts'

export default function UserInfoPage() {
  return <InfoList read={readRows} />
}

async function readRows(): Promise<readonly BaseKeyValue[]> {
  const { isLogin, user } = AccountManager.instance
  const login = row('isLogin', isLogin)
  // Without a user there is nothing more to read, so the list has the login row alone.
  if (!user) return [login]
  const { userInfo, ucUserInfo } = user
  return [
    login,
    row('nickName', userInfo.nickName),
    row('avatarUrl', avatarUrl(userInfo)),
    row('UC.userId', ucUserInfo.userId),
    row('UC.phone', ucUserInfo.phone),
    row('UC.name', ucUserInfo.name),
    row('UC.headUrl', ucUserInfo.headUrl),
    row('UC.unionid', ucUserInfo.unionid),
    row('UC.passToken', hidden(ucUserInfo.passToken)),
    row('UC.ssecurity', hidden(ucUserInfo.ssecurity)),
    row('UC.lumex_st', hidden(ucUserInfo.serviceToken)),
  ]
}

/**
 * A missing value is shown as the text "null", while false and 0 keep their own text, because ??
 * replaces just null and undefined.
 */
const row = (key: string, value: unknown): BaseKeyValue => ({ key, value: String(value ?? null) })

/**
 * Shows whether a secret is there without showing it: any non-empty text becomes ****, and null
 * stays null, which the row prints as "null". A new row for a token or key must go through here
 * too.
 */
const hidden = (secret: string | null) => secret && '****'
