/** The interceptors of the route table: checks before a page opens, such as for a login. */

import { appNavigator } from '#app/routers/app_navigator.ts'
import { kRoutes } from '#app/routers/root_page.q.ts'
import { type Interceptor, QException } from '#packages/qrouter_generator/index.ts'

export const globalInterceptors = (isLogin: () => boolean): readonly Interceptor[] => [
  loginInterceptor(isLogin),
]

/** Shows the login page instead. The user opens the other page again after the login. */
function loginInterceptor(isLogin: () => boolean): Interceptor {
  return async (routeName) => {
    if (!kRoutes.get(routeName)?.needsLogin || isLogin()) return
    await appNavigator.pushPage('plumo://dock/login')
    throw new QException(6001, '需要登录', 'need login')
  }
}
