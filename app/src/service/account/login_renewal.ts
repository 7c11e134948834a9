/**
 * Renews the login when the server refuses it: once for all calls refused at the same time. If the
 * passport service refuses it too, the login page opens.
 */

import { AuthenticationBloc, loginExpiredText } from '#app/blocs/authentication_bloc.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { serviceTokenKey } from '#app/service/account/user_info.ts'
import * as QLog from '#app/utils/q_log.ts'
import type { AppCookieValues } from '#packages/plumo_network/index.ts'
import { startAge } from '#toolkit/start_age.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

/** Milliseconds that a refused call waits for the new login. */
const patience = 5_000
/**
 * Milliseconds in which a renewed login is not renewed again, since a new one would be refused,
 * too.
 */
const restTime = 60_000

const account = AccountManager.instance
const { session } = AuthenticationBloc.instance

let renewing: Promise<void> | null = null
let newest: { readonly token: string | null; readonly age: () => number } | null = null

/**
 * Renews a refused login. Returns whether the call can be sent again: with a newer login of the same
 * user, or without any once that one has ended, since much needs none.
 */
export async function renewLogin(refused: AppCookieValues): Promise<boolean> {
  const isAboutUser = () => account.isLogin && (refused.userId ?? account.userId) === account.userId
  const isOutdated = () =>
    isAboutUser() && account.cookies[serviceTokenKey] !== refused[serviceTokenKey]
  const renew = async () => {
    // At the start of the app the stored login is renewed anyway.
    await sessionIsKnown()
    if (!isAboutUser() || isOutdated()) return
    renewing ??= renewOnce().finally(() => {
      renewing = null
    })
    await renewing
  }
  try {
    await withTimeout(renew(), patience)
  } catch (error) {
    QLog.w(`the login is not renewed: ${error}`)
  }
  return isOutdated() || (!account.isLogin && Boolean(refused[serviceTokenKey]))
}

async function renewOnce(): Promise<void> {
  const tokenNow = () => account.cookies[serviceTokenKey]
  if (newest && newest.token === tokenNow() && newest.age() < restTime) return
  if (await account.refreshServiceToken()) {
    newest = { token: tokenNow(), age: startAge() }
    return
  }
  await AuthenticationBloc.instance.loginExpired()
  if (account.isLogin) return
  unawaited(appNavigator.pushNamed('plumo://dock/login'), 'opening the login page')
  showQToast(loginExpiredText)
}

async function sessionIsKnown(): Promise<void> {
  if (session.value.state !== 'uninitialized') return
  await new Promise<void>((resolve) => {
    const stop = session.listen(({ state }) => {
      if (state === 'uninitialized') return
      stop()
      resolve()
    })
  })
}
