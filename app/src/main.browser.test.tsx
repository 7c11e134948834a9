/*
 * Starts the whole app in a browser against a simulated phone, then taps through it as a user
 * would. The tests share one link pair, one page and one store, and only the first calls `main`,
 * so their order matters.
 */
import { firstValueFrom, Subject } from 'rxjs'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { main } from '#app/main.tsx'
import { updateAfflatusBgState } from '#app/redux/actions.ts'
import { store } from '#app/redux/store.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { type HostLink, linkPair } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { type PreferencesService, preferencesChannel } from '#platform/preferences.ts'
import { appService } from '#platform/rpc.ts'
import { NTFChannel } from '#proto/gen/notification_pb.js'

const [app, host] = linkPair()
const slowly: HostLink = {
  ...app,
  async send(channel, message) {
    await new Promise((resolve) => setTimeout(resolve, 200))
    return app.send(channel, message)
  },
}

test('a slow phone without stored settings shows the privacy notice, then the link that came first', async () => {
  // A `Subject` replays nothing, so `readAll` stays pending until `next` is called below, and
  // `main` has to finish without the answer.
  const settings = new Subject<{ agreed: boolean }>()
  const readAll = () => firstValueFrom(settings)
  serveHostService<Pick<PreferencesService, 'readAll'>>(preferencesChannel, host, { readAll })

  // Not awaited yet, because the link must arrive while the start is still running.
  const started = main(slowly, document.body)
  const info = { url: 'plumo://dock/about' }
  const reply = await appService(NTFChannel, host).notificationQRouter({ info })
  expect(reply?.enable).toBe(true)
  await started
  await page.getByRole('button', { name: '同意', exact: true }).click()
  await expect.element(page.getByText('关于我们')).toBeVisible()
  appNavigator.pop()
  await expect.element(page.getByRole('button', { name: '我的' })).toBeVisible()
  // The start has long stopped waiting for the settings; their late answer must still take effect.
  expect(SpUtil.getBool('agreed')).toBe(false)
  settings.next({ agreed: true })
  await expect.poll(() => SpUtil.getBool('agreed')).toBe(true)
})

test('a tap on the dimmed area below an open panel closes it', async () => {
  // Any height above 0 would do, as the tap must bring it back to 0.
  updateAfflatusBgState(200)
  await page.getByRole('button', { name: '关闭' }).click()
  expect(store.getState().afflatusBgShow).toBe(0)
})
