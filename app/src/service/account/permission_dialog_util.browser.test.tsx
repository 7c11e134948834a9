/*
 * Drives the dialogs in a rendered page, with the overlay layer in a frame that covers the window.
 * A linked pair connects the app to a host whose only served method is a mock, so opening the
 * settings ends there. Both tests use the same frame and wait until its text is gone, so that no
 * dialog is left over for the next one.
 */
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { AccountManager } from '#app/service/account/account_manager.ts'
import {
  checkRight,
  showAlbumPermissionDialog,
} from '#app/service/account/permission_dialog_util.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import { type AlbumMethods, albumChannel } from '#platform/album.ts'
import { serveBridge } from '#platform/bridge.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { finger } from '#toolkit/testing/hand.ts'

const frame = document.body.appendChild(document.createElement('div'))
frame.style.cssText = 'position: fixed; inset: 0'
createRoot(frame).render(<OverlayLayer>{null}</OverlayLayer>)

const goPermissionSetting = vi.fn()
const [app, host] = linkPair()
serveBridge<Pick<AlbumMethods, 'goPermissionSetting'>>(albumChannel, host, { goPermissionSetting })
connectHost(app)

test('a missing right is explained in a dialog', async () => {
  // The user holds one right of three, so the first check passes without a dialog and the second
  // one opens it.
  AccountManager.instance.user = loggedInUser(undefined, ['VIDEO_EDIT'])
  expect(checkRight('VIDEO_EDIT')).toBe(true)
  expect(frame.textContent).toBe('')

  expect(checkRight('MAKE_MICRO_FILM')).toBe(false)
  await expect.element(page.getByText('创作视频')).toBeVisible()
  // This tap, away from the button, must leave the dialog open; otherwise the next step would find
  // nothing to click.
  await finger.tap(195, 60)
  await page.getByRole('button', { name: '知道了' }).click()
  await expect.poll(() => frame.textContent).toBe('')
})

test('a refused album leads to the settings of the phone', async () => {
  showAlbumPermissionDialog()
  await page.getByRole('button', { name: '去开启' }).click()
  await expect.poll(() => frame.textContent).toBe('')
  expect(goPermissionSetting).toHaveBeenCalledOnce()
})
