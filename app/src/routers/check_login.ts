import { appNavigator } from '#app/routers/app_navigator.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'

/** Whether the user may go on; where nobody is logged in, the login page has been shown instead. */
export async function checkLogin(): Promise<boolean> {
  const { isLogin } = AccountManager.instance
  if (!isLogin) await appNavigator.pushNamed('plumo://dock/login')
  return isLogin
}
