/*
 * Runs the analysis tab in a browser with a replaced `request`, so no server is needed. The
 * replies hold materials but no account, and the test follows the filter bar through a choice that
 * leaves no materials.
 */
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import AnalyzeTabPage from '#app/pages/analyze/analyze_tab_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import { replyOf } from '#app/service/network/testing/reply.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

test('materials whose account the server does not name can be filtered, and filtered again', async () => {
  // The mock reads this variable at each request, so assigning it later changes the replies that
  // follow.
  let dataList = [{ photoId: 12 }]
  vi.spyOn(HttpManager.instance, 'request').mockImplementation(async () =>
    replyOf({ result: 1, data: { dataList } }),
  )
  const { userInfo: user } = loggedInUser()
  // Set before the page is rendered, since without a user it shows the invitation to log in.
  AuthenticationBloc.instance.session.value = { state: 'authenticated', user }
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0'
  createRoot(frame).render(<NavigatorView navigator={appNavigator} />)
  unawaited(appNavigator.push({ name: '/', view: <AnalyzeTabPage />, transition: 'none' }), 'tab')
  // The title stays empty until an answer has come, so this text also shows that the reply has
  // arrived.
  await expect.element(page.getByText('暂无绑定广告账户')).toBeVisible()
  await expect.element(page.getByText('12', { exact: true })).toBeVisible()

  // Emptied before the filter is changed, so that the request for the new choice finds nothing.
  dataList = []
  await page.getByRole('button', { name: '昨日消耗' }).click()
  await page.getByRole('button', { name: '近7日消耗' }).click()
  await expect.element(page.getByText('暂无内容')).toBeVisible()
  // The bar must outlast the empty result and name the new choice, or the user could not choose
  // again.
  await expect.element(page.getByRole('button', { name: '近7日消耗' })).toBeVisible()
})
