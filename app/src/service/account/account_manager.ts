/** Who is logged in. */

import {
  deleteUser,
  readUser,
  rememberLogin,
  writeUser,
} from '#app/service/account/login_storage.ts'
import { type Credentials, logInAtPassport } from '#app/service/account/passport_login.ts'
import { removeAuthInfo, saveUserAuthInfo } from '#app/service/account/user_author_util.ts'
import {
  readUCUserInfo,
  serviceTokenKey,
  type UCUserInfo,
  type UserInfo,
} from '#app/service/account/user_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { errorOf, type ServerFailure } from '#app/service/network/server_call.ts'
import * as QLog from '#app/utils/q_log.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** The passport service knows this user, the app does not. */
export class AccountInexistenceError extends Error {
  override readonly name = 'AccountInexistenceError'
}

export class AccountManager {
  static readonly instance = new AccountManager()

  /** Set last by a login, and only if all of it went well. */
  userInfo: UserInfo | null = null
  ucUserInfo: UCUserInfo | null = null
  private refreshing: Promise<boolean> | null = null

  get isLogin(): boolean {
    return this.userInfo !== null && Boolean(this.ucUserInfo?.serviceToken)
  }

  get userId(): string | null {
    return this.ucUserInfo?.userId?.toString() ?? null
  }

  /** The cookies by which the server knows the user; null for those that must not be sent. */
  get cookies() {
    return { userId: this.userId, [serviceTokenKey]: this.ucUserInfo?.serviceToken ?? null }
  }

  /** It is not kept over a restart before `persistUserInfo`. */
  async login(credentials: Credentials): Promise<void> {
    const { account, isAuthCode } = credentials
    const user = await logInAtPassport(credentials)
    const before = { userInfo: this.userInfo, ucUserInfo: this.ucUserInfo }
    this.userInfo = null
    this.ucUserInfo = { ...user, phone: account }
    try {
      const userInfo = await requestUserInfo()
      await saveUserAuthInfo()
      this.userInfo = userInfo
    } catch (error) {
      // Whoever was logged in still is.
      if (before.userInfo) Object.assign(this, before)
      throw error
    }
    unawaited(rememberLogin(account, isAuthCode), 'remembering the login')
  }

  /**
   * False where the passport service has refused the present user, who is then to be logged out.
   * Fails where it gave no answer or is too busy, which says nothing about the user.
   */
  refreshServiceToken(): Promise<boolean> {
    this.refreshing ??= this.requestFreshTokens().finally(() => {
      this.refreshing = null
    })
    return this.refreshing
  }

  private async requestFreshTokens(): Promise<boolean> {
    const user = this.ucUserInfo
    if (!user?.passToken) return false
    const { data, failure } = await HttpService.refreshToken(user.passToken)
    // The answer is not about somebody who has logged in meanwhile.
    if (this.ucUserInfo !== user) return true
    if (failure && !isPassportVerdict(failure)) throw errorOf(failure)
    if (failure) return false
    const fresh = readUCUserInfo(data)
    if (!fresh.ssecurity) throw new Error('the fresh tokens are not complete')
    this.ucUserInfo = {
      ...user,
      ssecurity: fresh.ssecurity,
      passToken: fresh.passToken ?? user.passToken,
      serviceToken: fresh.serviceToken ?? user.serviceToken,
    }
    await this.persistUserInfo()
    try {
      await saveUserAuthInfo()
    } catch (error) {
      QLog.e(`the rights stay as they were: ${error}`)
    }
    return true
  }

  /** Whether somebody was logged in when the app was last closed, and is again. */
  async isPersisted(): Promise<boolean> {
    const user = await readUser()
    if (!user) return false
    Object.assign(this, user)
    return true
  }

  async persistUserInfo(): Promise<void> {
    const { userInfo, ucUserInfo } = this
    if (userInfo && ucUserInfo) await writeUser({ userInfo, ucUserInfo })
  }

  /** For a login that is no longer stored: whoever has ended it may have stored another by now. */
  forget(): void {
    this.userInfo = null
    this.ucUserInfo = null
  }

  async logout(): Promise<void> {
    this.forget()
    await Promise.all([deleteUser(), removeAuthInfo()])
  }
}

/**
 * The passport service's own results have nine digits. A shorter one, or none, comes from a server
 * that is busy or broken and has refused nobody.
 */
const isPassportVerdict = ({ refusal }: ServerFailure) =>
  refusal !== undefined && refusal.resultCode >= 100_000_000

async function requestUserInfo(): Promise<UserInfo> {
  const { data, failure } = await HttpService.requestUserInfo()
  if (!failure) return data
  throw failure.refusal?.resultCode === 2301 ? new AccountInexistenceError() : errorOf(failure)
}
