import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'

const checks = new LatestRequest()

/** Called when the user goes elsewhere without opening a page. */
export function leaveLoginCheck(): void {
  checks.begin()
}

/**
 * Whether somebody is logged in. If not, opens the login page. Right after the start this waits for
 * the phone's answer: false, without a page, if the user has tapped again or gone elsewhere meanwhile.
 */
export async function checkLogin(): Promise<boolean> {
  const isNewest = checks.begin()
  const { top } = appNavigator
  const account = AccountManager.instance
  if (!account.isLogin) await AuthenticationBloc.instance.restore()
  if (!isNewest() || appNavigator.top !== top) return false
  const { isLogin } = account
  if (!isLogin) await appNavigator.pushPage('plumo://dock/login')
  return isLogin
}
