/*
 * Checks that a user who leaves during the question about space is not asked to share. The real
 * button sits on a page of the real navigator, and the answer about space is held back by a
 * promise. Each case taps the button, stays or leaves, and only then lets the answer through and
 * counts the calls of `shareUnlock`.
 */
import type { ReactNode } from 'react'
import { createRoot } from 'react-dom/client'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { mvResourceChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import type { MvInfo } from '#app/model/mv_info.ts'
import { TemplateButton } from '#app/pages/template/detail/template_button.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { Pager } from '#toolkit/pager.ts'
import { unawaited } from '#toolkit/unawaited.ts'

startEngine()
const template = { id: 'unlocked by nobody', type: 'mv_normal', features: [] } as Partial<MvInfo>

const open = (name: string, view: ReactNode) =>
  unawaited(appNavigator.push({ name, view, transition: 'none' }), name)

beforeAll(async () => {
  await SpUtil.open()
  createRoot(document.body).render(<NavigatorView navigator={appNavigator} />)
  open('/', '首页')
})
// Clears what an earlier case has left open, such as the page of the user who has stayed.
beforeEach(() => appNavigator.popUntil(() => false))

test.each([
  ['has stayed', () => {}, 1],
  ['has closed the page', () => appNavigator.pop(), 0],
  ['has gone on to another page', () => open('another page', ''), 0],
])('the user is asked to share only while they stay: one who %s', async (_, leave, timesAsked) => {
  // Spying again on the same method gives the same spy, so its count has to be reset between the
  // cases.
  const share = vi.spyOn(mvResourceChannelApi, 'shareUnlock').mockReset()
  share.mockResolvedValue({ value: false } as never)
  // A promise runs its function at once, so `answer` is already the real resolver when the button
  // is tapped.
  let answer = (_: never) => {}
  const space = vi.spyOn(mvResourceChannelApi, 'isDeviceSpaceEnough')
  const measured = new Promise<never>((resolve) => {
    answer = resolve
  })
  space.mockReturnValue(measured)
  const pager = new Pager()
  const view = <TemplateButton template={template as MvInfo} index={0} pager={pager} />
  open('templates', view)
  await page.getByRole('button', { name: '分享微信好友，免费解锁使用' }).click()

  // The order matters: the user leaves while the question is open, so `isStillHere` is asked only
  // after that.
  leave()
  answer({ value: true } as never)
  await measured
  // The code behind the answer goes on in several microtasks. A timer fires after them, so a share
  // that should not happen would be counted too.
  await new Promise((resolve) => setTimeout(resolve))
  expect(share).toHaveBeenCalledTimes(timesAsked)
})
