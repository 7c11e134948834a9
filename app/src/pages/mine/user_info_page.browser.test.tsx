/*
 * Mounts the account page in the app's own navigator, drives the session by hand and replaces the
 * real logout with a spy. A double tap must reach `loggedOut` once, the name must stay visible
 * after it, and the session changes that follow must leave the page below open.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import UserInfoPage from '#app/pages/mine/user_info_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { readUserInfo } from '#app/service/account/user_info.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

test('two quick taps log out once and close only this page', async () => {
  const { session } = AuthenticationBloc.instance
  const user = readUserInfo({ nickName: '林晓晴' })
  session.value = { state: 'uninitialized', user }
  const logOut = vi.spyOn(AuthenticationBloc.instance, 'loggedOut').mockImplementation(() => {
    session.value = { state: 'loading', user }
  })
  for (const name of ['/', 'mine']) unawaited(appNavigator.push({ name, view: name }), name)
  unawaited(appNavigator.push({ name: 'account', view: <UserInfoPage /> }), 'the account')
  createRoot(document.body).render(<NavigatorView navigator={appNavigator} />)

  await page.getByRole('button', { name: '退出登录' }).dblClick()
  expect(logOut).toHaveBeenCalledOnce()
  await expect.element(page.getByText('林晓晴')).toBeVisible()
  // Each state is flushed on its own, since batched changes would show the page just the last one.
  // 'unauthenticated' comes twice, so a page that is still closing may ask to be closed again, and
  // 'mine' must survive that.
  for (const state of ['unauthenticated', 'loading', 'unauthenticated'] as const) {
    flushSync(() => {
      session.value = { state, user: null }
    })
  }
  expect(appNavigator.top?.name).toBe('mine')
})
