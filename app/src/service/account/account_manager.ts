/** The logged-in user, with tokens, profile and rights. */

import { readUser, replaceUser, updateUser } from '#app/service/account/login_storage.ts'
import {
  type Credentials,
  isPassportVerdict,
  logInAtPassport,
} from '#app/service/account/passport_login.ts'
import {
  type CreationRight,
  cookiesOf,
  type LoggedInUser,
  readUCUserInfo,
} from '#app/service/account/user_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { errorOf } from '#app/service/network/server_call.ts'
import * as QLog from '#app/utils/q_log.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

/** Milliseconds after which a phone that does not tell who is logged in counts as logged out. */
const restoreTimeout = 20_000

/** The user has an account at the passport service, but none in this app. */
export class AccountInexistenceError extends Error {
  override readonly name = 'AccountInexistenceError'
}

export class AccountManager {
  static readonly instance = new AccountManager()

  /**
   * Null while nobody is logged in. Replaced as a whole, so that cookies, rights and views never
   * belong to two users. `AuthenticationBloc` decides who it is.
   */
  user: LoggedInUser | null = null
  private refreshing: Promise<boolean> | null = null

  get isLogin(): boolean {
    return Boolean(this.user?.ucUserInfo.serviceToken)
  }

  get userId(): string | null {
    return this.user?.ucUserInfo.userId?.toString() ?? null
  }

  /** The cookies by which the server knows the user; null for those that must not be sent. */
  get cookies() {
    return cookiesOf(this.user?.ucUserInfo)
  }

  hasRight(right: CreationRight): boolean {
    return this.user?.rights.includes(right) ?? false
  }

  /** Resolves with the user, complete with profile and rights. It does not change `user` itself. */
  async login(credentials: Credentials): Promise<LoggedInUser> {
    const passportUser = await logInAtPassport(credentials)
    const ucUserInfo = { ...passportUser, phone: credentials.account }
    const cookies = cookiesOf(ucUserInfo)
    const [profile, rights] = await Promise.all([
      HttpService.requestUserInfo(cookies),
      HttpService.getUserAuthorityInfo(cookies),
    ])
    if (profile.failure?.refusal?.resultCode === 2301) throw new AccountInexistenceError()
    if (profile.failure) throw errorOf(profile.failure)
    if (rights.failure) throw errorOf(rights.failure)
    return { userInfo: profile.data, ucUserInfo, rights: rights.data }
  }

  /**
   * Resolves with false if the passport service has refused the present user, who must then be
   * logged out. Rejects if the service is down or busy, which says nothing about the user.
   */
  refreshServiceToken(): Promise<boolean> {
    this.refreshing ??= this.requestFreshTokens().finally(() => {
      this.refreshing = null
    })
    return this.refreshing
  }

  private async requestFreshTokens(): Promise<boolean> {
    const { user } = this
    if (!user?.ucUserInfo.passToken) return false
    const { data, failure } = await HttpService.refreshToken(user.ucUserInfo.passToken)
    // Another user has logged in meanwhile: the answer is out of date.
    if (this.user !== user) return true
    if (failure && !isPassportVerdict(failure)) throw errorOf(failure)
    if (failure) return false
    const fresh = readUCUserInfo(data)
    if (!fresh.ssecurity) throw new Error('the fresh tokens are not complete')
    const ucUserInfo = {
      ...user.ucUserInfo,
      ssecurity: fresh.ssecurity,
      passToken: fresh.passToken ?? user.ucUserInfo.passToken,
      serviceToken: fresh.serviceToken ?? user.ucUserInfo.serviceToken,
    }
    const renewed = { ...user, ucUserInfo }
    this.user = renewed
    await updateUser(renewed)
    const rights = await HttpService.getUserAuthorityInfo(cookiesOf(ucUserInfo))
    if (this.user !== renewed) return true
    if (rights.data) {
      this.user = { ...renewed, rights: rights.data }
      await updateUser(this.user)
    } else QLog.e(`the rights stay as they were: ${rights.failure.message}`)
    return true
  }

  /** Reads the login that the app's last run or another window has stored. */
  async restore(): Promise<void> {
    const before = this.user
    const user = await withTimeout(readUser(), restoreTimeout)
    // Tokens were renewed during the read, and are newer than its result.
    if (this.user !== before) return this.restore()
    const isSame = before?.ucUserInfo.userId === user?.ucUserInfo.userId
    // A new profile object would make the views reload for the same user.
    this.user = user && before && isSame ? { ...user, userInfo: before.userInfo } : user
  }

  /** Stores the logged-in user, or the logout. */
  async persistUserInfo(): Promise<void> {
    await replaceUser(this.user)
  }
}
