/** The login state of the app. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { UserLoginEvent } from '#app/events/user_login_event.ts'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import type { UserInfo } from '#app/service/account/user_info.ts'
import * as QLog from '#app/utils/q_log.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** "uninitialized" until the stored login is verified, "loading" during a login or logout. */
export type AuthenticationState = 'uninitialized' | 'loading' | 'authenticated' | 'unauthenticated'

interface Session {
  readonly state: AuthenticationState
  /** Null while nobody is logged in. */
  readonly user: UserInfo | null
}

/** For users whom nobody has asked whether they want to leave. */
export const loginExpiredText = '登录已过期，请重新登录'

/** The name of the channel between windows. */
export const kLogouts = 'logouts'

const account = AccountManager.instance

export class AuthenticationBloc {
  static readonly instance = new AuthenticationBloc()

  readonly session = new Notifier<Session>({ state: 'uninitialized', user: null })
  private readonly events = new SerialQueue()
  /** The app's other windows on this phone, which have the same login. Ids of users who log out. */
  private otherWindows: BroadcastChannel | undefined

  /** Called once: the user of the last time is logged in again, unless the server refuses. */
  appStarted(): void {
    this.otherWindows = new BroadcastChannel(kLogouts)
    this.otherWindows.onmessage = ({ data }) => this.loggedOutElsewhere(data)
    this.handle(async () => {
      await attempt('restoring the login', () => account.isPersisted())
      this.enter('uninitialized')
      // A logout meanwhile does not wait for the server.
      unawaited(this.refresh(), 'refreshing the login')
    })
  }

  /** Called after each login that has succeeded. */
  loggedIn(): void {
    this.handle(async () => {
      this.enter('loading')
      await attempt('storing the login', () => account.persistUserInfo())
      this.enter('authenticated')
      eventBus.fire(new UserLoginEvent(true))
      await attempt('userLogin', () => platformApiChannelApi.userLogin())
    })
  }

  /** Called to log out. */
  loggedOut(): void {
    this.handle(async () => {
      // The second of two quick taps finds the user logged out.
      if (this.session.value.state === 'unauthenticated') return
      const { userId } = account
      await attempt('userPreLogout', () => platformApiChannelApi.userPreLogout())
      this.enter('loading')
      await attempt('deleting the login', () => account.logout())
      this.otherWindows?.postMessage(userId)
      this.enter('unauthenticated')
      eventBus.fire(new UserLoginEvent(false))
      await attempt('userLogout', () => platformApiChannelApi.userLogout())
    })
  }

  private loggedOutElsewhere(userId: string | null): void {
    this.handle(async () => {
      if (!account.isLogin || account.userId !== userId) return
      account.forget()
      this.enter('unauthenticated')
      eventBus.fire(new UserLoginEvent(false))
    })
  }

  private async refresh(): Promise<void> {
    await attempt('refreshing the login', async () => {
      if (!account.userInfo || (await account.refreshServiceToken())) return
      await account.logout()
      showQToast(loginExpiredText)
    })
    this.enter(account.isLogin ? 'authenticated' : 'unauthenticated')
  }

  /** One event after the other, in the order of the calls. */
  private handle(event: () => Promise<void>): void {
    unawaited(this.events.run(event), 'logging in or out')
  }

  private enter(state: AuthenticationState): void {
    const user = account.isLogin ? account.userInfo : null
    const before = this.session.value
    if (state !== before.state || user !== before.user) this.session.value = { state, user }
  }
}

/** What fails on the way does not keep the user from being logged in or out. */
async function attempt(what: string, step: () => Promise<unknown>): Promise<void> {
  try {
    await step()
  } catch (error) {
    QLog.e(`${what} failed: ${error}`)
  }
}
