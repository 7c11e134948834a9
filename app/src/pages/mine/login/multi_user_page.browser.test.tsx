/*
 * Opens the account picker in a navigator with twenty accounts and checks that the promise
 * returned by push settles with the id of the one tapped. The last account is taken because a long
 * list has to be scrolled to reach it.
 */
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import MultiUserPage from '#app/pages/mine/login/multi_user_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { readUCUserInfo } from '#app/service/account/user_info.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

test('closes with the id of the chosen account, also of the last of many', async () => {
  const users = Array.from({ length: 20 }, (_, index) =>
    readUCUserInfo({ userId: 2100000000 + index, name: `账号${index + 1}` }),
  )
  unawaited(appNavigator.push({ name: '/', view: '首页' }), 'the first page')
  createRoot(document.body).render(<NavigatorView navigator={appNavigator} />)
  const picked = appNavigator.push({ name: 'pick', view: <MultiUserPage users={users} /> })
  await page.getByRole('button', { name: '账号20' }).click()
  // The twentieth account has index 19, so 2100000000 + 19. The id went in as a number and comes
  // out as a bigint.
  expect(await picked).toBe(2100000019n)
})
