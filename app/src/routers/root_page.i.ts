/** The interceptors of the route table: checks before a page opens, such as for a login. */

import { checkLogin } from '#app/routers/check_login.ts'
import { kRoutes } from '#app/routers/root_page.q.ts'
import { type Interceptor, QException } from '#packages/qrouter_generator/index.ts'

export const globalInterceptors: readonly Interceptor[] = [loginInterceptor]

/** Shows the login page instead. The user opens the other page again after the login. */
async function loginInterceptor(routeName: string): Promise<void> {
  if (!kRoutes.get(routeName)?.needsLogin || (await checkLogin())) return
  throw new QException(6001, '需要登录', 'need login')
}
