/** The login state of the app. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { UserLoginEvent } from '#app/events/user_login_event.ts'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { followOtherWindows, rememberLogin } from '#app/service/account/login_storage.ts'
import { type Credentials, loginCancelledText } from '#app/service/account/passport_login.ts'
import type { UserInfo } from '#app/service/account/user_info.ts'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { NetworkError } from '#packages/plumo_network/index.ts'
import { once } from '#platform/once.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

/** "uninitialized" until the stored login is verified, "loading" during a login or logout. */
export type AuthenticationState = 'uninitialized' | 'loading' | 'authenticated' | 'unauthenticated'

interface Session {
  readonly state: AuthenticationState
  /** Null while nobody is logged in. */
  readonly user: UserInfo | null
}

/** For users who have been logged out without asking for it. */
export const loginExpiredText = '登录已过期，请重新登录'

/** Milliseconds that a login or logout waits for the phone's hook. */
const hookTimeout = 5_000

const account = AccountManager.instance

export class AuthenticationBloc {
  static readonly instance = new AuthenticationBloc()

  readonly session = new Notifier<Session>({ state: 'uninitialized', user: null })
  private readonly events = new SerialQueue()
  private readonly wishes = new LatestRequest()

  /** Restores the login of the last run, once. Resolves when it is known who is logged in. */
  readonly restore = once(() => {
    followOtherWindows(() => this.handle(() => this.followOtherWindow()))
    return this.events.run(async () => {
      await attempt('restoring the login', () => account.restore())
      this.enter('uninitialized')
    })
  })

  /** Called once, when requests can be sent: ends the restored login if the server refuses it. */
  appStarted(): void {
    // Not part of the queued event, so that a logout need not wait for the server.
    this.handle(async () => unawaited(this.refresh(), 'refreshing the login'))
  }

  /**
   * The present user stays logged in until the servers have confirmed the new one. Rejects if they
   * refuse, or if another login or a logout has begun meanwhile.
   */
  async logIn(credentials: Credentials): Promise<void> {
    const isNewest = this.wishes.begin()
    const user = await account.login(credentials)
    await this.events.run(async () => {
      if (!isNewest()) throw new NetworkError(null, loginCancelledText)
      account.user = user
      this.enter('loading')
      await attempt('storing the login', () => account.persistUserInfo())
      this.enter('authenticated')
      eventBus.fire(new UserLoginEvent(true))
    })
    unawaited(rememberLogin(credentials), 'remembering the login')
    this.handle(() => tellPhone('userLogin'))
  }

  /** Called to log out. If that cannot be stored, the user stays logged in and hears why. */
  loggedOut(): void {
    this.wishes.begin()
    this.handle(async () => {
      // A second quick tap on the button has nothing left to do.
      if (this.session.value.state !== 'unauthenticated') await this.logOut(false)
    })
  }

  /**
   * Called when the passport service has refused the present user. It does not cancel a new login.
   */
  async loginExpired(): Promise<void> {
    const { user } = account
    await this.events.run(async () => {
      if (user && account.user === user) await this.logOut(true)
    })
  }

  private async logOut(isRefused: boolean): Promise<void> {
    const { state } = this.session.value
    await tellPhone('userPreLogout')
    const { user } = account
    account.user = null
    this.enter('loading')
    try {
      await account.persistUserInfo()
    } catch (error) {
      QLog.e(`deleting the login failed: ${error}`)
      // The next start would log the user in again, unless the server refuses the login.
      if (!isRefused) {
        account.user = user
        this.enter(state)
        return showQToast(failureText(error, '退出登录失败，请重试'))
      }
    }
    this.enter('unauthenticated')
    eventBus.fire(new UserLoginEvent(false))
    this.handle(() => tellPhone('userLogout'))
  }

  /** The phone's hooks are not called: the other window has done that. */
  private async followOtherWindow(): Promise<void> {
    const { userId } = account
    await attempt('reading the login of another window', () => account.restore())
    if (account.userId === userId) return
    this.enter(account.isLogin ? 'authenticated' : 'unauthenticated')
    eventBus.fire(new UserLoginEvent(account.isLogin))
  }

  private async refresh(): Promise<void> {
    const { user } = account
    let isRefused = false
    await attempt('refreshing the login', async () => {
      isRefused = user !== null && !(await account.refreshServiceToken())
    })
    await this.events.run(async () => {
      if (isRefused && account.user === user) {
        account.user = null
        await attempt('deleting the login', () => account.persistUserInfo())
      }
      this.enter(account.isLogin ? 'authenticated' : 'unauthenticated')
    })
    if (isRefused && !account.user) showQToast(loginExpiredText)
  }

  /** Queues an event, so that logins and logouts run one after the other. */
  private handle(event: () => Promise<void>): void {
    unawaited(this.events.run(event), 'logging in or out')
  }

  private enter(state: AuthenticationState): void {
    const user = account.isLogin ? (account.user?.userInfo ?? null) : null
    const before = this.session.value
    if (state !== before.state || user !== before.user) this.session.value = { state, user }
  }
}

type LoginHook = 'userLogin' | 'userPreLogout' | 'userLogout'

const tellPhone = (hook: LoginHook) =>
  attempt(hook, () => withTimeout(platformApiChannelApi[hook](), hookTimeout))

/** Logs a failure of the step, which must not keep the user from being logged in or out. */
async function attempt(what: string, step: () => Promise<unknown>): Promise<void> {
  try {
    await step()
  } catch (error) {
    QLog.e(`${what} failed: ${error}`)
  }
}
