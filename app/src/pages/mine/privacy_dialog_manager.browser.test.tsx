/*
 * Plays the whole life of the privacy notice against a small host that keeps its storage in a map
 * and counts requests to leave. The notice is refused by the back gesture and by its button, a
 * linked page is opened above it and closed, and only then does the user agree. The order matters,
 * because agreeing ends the notice and changes what waitForConsent answers.
 */
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import * as PrivacyDialogManager from '#app/pages/mine/privacy_dialog_manager.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { waitForConsent } from '#app/service/privacy_consent.ts'
import { type AppLifecycleService, appLifecycleChannel } from '#platform/app_lifecycle.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { type SecureStorageService, secureStorageChannel } from '#platform/secure_storage.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

const stored = new Map<string, string | null>()
const leave = vi.fn(async () => {})
/**
 * The two ends of one link: the services answer on the host end, and the app is connected to the
 * other.
 */
const [app, host] = linkPair()
serveHostService<AppLifecycleService>(appLifecycleChannel, host, { leave })
serveHostService<SecureStorageService>(secureStorageChannel, host, {
  read: async (key) => stored.get(key) ?? null,
  write: async (key, value) => {
    stored.set(key, value)
  },
})
connectHost(app)

test('the notice stays until the user agrees, and does not come back', async () => {
  const web = {
    transition: 'none',
    // Stands in for the web page and draws the address it was opened with as plain text, so the
    // test can read it.
    view: (_: string, { url }: { url?: unknown }) => `${url}`,
  } as const
  appNavigator.init({ pages: new Map([['plumo://dock/webView', web]]), interceptors: [] })
  const tapBelow = vi.fn()
  const home = (
    <button type="button" style={{ width: '100%', height: '100%' }} onClick={tapBelow}>
      首页
    </button>
  )
  unawaited(appNavigator.push({ name: '/', view: home }), 'the first page')
  createRoot(document.body).render(<NavigatorView navigator={appNavigator} />)

  // True means that consent is still to be asked for. After agreeing, the same call gives false.
  expect(await waitForConsent()).toBe(true)
  PrivacyDialogManager.show()
  const notice = page.getByRole('alertdialog', { name: '温馨提示' })
  await expect.element(notice).toBeVisible()
  await expect.element(page.getByText('首页')).not.toBeVisible()

  // The back gesture counts as handled although the notice stays, and it asks the host to leave.
  expect(await appNavigator.maybePop()).toBe(true)
  expect(leave).toHaveBeenCalledTimes(1)
  await page.getByRole('button', { name: '不同意' }).click()
  await expect.poll(() => leave.mock.calls.length).toBe(2)

  await page.getByRole('button', { name: '《隐私权保护政策》' }).click()
  await expect.element(page.getByText('https://www.plumo.example/privacy/user')).toBeVisible()
  await appNavigator.maybePop()
  await expect.element(notice).toBeVisible()
  // Two refusals have written nothing, so the notice would be asked for again.
  expect(stored.size).toBe(0)

  // An exact name is needed, since the label of the other button contains this one. The second
  // click comes while the notice is closing and must not reach the page below.
  await page.getByRole('button', { name: '同意', exact: true }).dblClick()
  await expect.element(page.getByText('首页')).toBeVisible()
  expect(tapBelow).not.toHaveBeenCalled()
  expect(await waitForConsent()).toBe(false)
})
