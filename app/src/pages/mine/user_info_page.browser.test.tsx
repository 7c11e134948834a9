import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import UserInfoPage from '#app/pages/mine/user_info_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { readUserInfo } from '#app/service/account/user_info.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

test('two hasty taps log out once and close this page only, also while the app starts', async () => {
  const { states } = AuthenticationBloc.instance
  const account = AccountManager.instance
  account.userInfo = readUserInfo({ nickName: '林晓晴' })
  const logOut = vi.spyOn(AuthenticationBloc.instance, 'loggedOut').mockImplementation(() => {
    account.userInfo = null
    states.next('loading')
  })
  for (const name of ['/', 'mine']) unawaited(appNavigator.push({ name, view: name }), name)
  unawaited(appNavigator.push({ name: 'account', view: <UserInfoPage /> }), 'the account')
  createRoot(document.body).render(<NavigatorView navigator={appNavigator} />)

  await page.getByRole('button', { name: '退出登录' }).dblClick()
  expect(logOut).toHaveBeenCalledOnce()
  await expect.element(page.getByText('林晓晴')).toBeVisible()
  for (const state of ['unauthenticated', 'loading', 'unauthenticated'] as const) states.next(state)
  expect(appNavigator.top?.name).toBe('mine')
})
