import { appNavigator } from '#app/routers/app_navigator.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'

/** Whether somebody is logged in. If not, opens the login page. */
export async function checkLogin(): Promise<boolean> {
  const { isLogin } = AccountManager.instance
  if (!isLogin) await appNavigator.pushNamed('plumo://dock/login')
  return isLogin
}
