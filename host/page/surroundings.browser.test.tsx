/*
 * Drives the phone's surroundings through real clicks and browser history, and checks what reaches
 * the app. Two link pairs stand in for the wires: one between app and page, one to the device.
 * What the app hears gathers in one list that is compared after the steps, so the order of the
 * clicks matters, and each part builds on the state that the one before it left.
 */
import { expect, test } from 'vitest'
import { page as browser } from 'vitest/browser'
import { albumFolderChannel } from '#host/device/native/album_contract.ts'
import { shareSheetChannel } from '#host/device/native/share_sheet.ts'
import { serveAppLifecycle } from '#host/page/app_lifecycle.ts'
import { servePermissions } from '#host/page/permissions.ts'
import { showSurroundings } from '#host/page/surroundings.tsx'
import { appLifecycleEventsChannel } from '#platform/app_lifecycle.ts'
import { linkPair } from '#platform/host_link.ts'
import { hostService } from '#platform/host_service.ts'
import { MethodChannel } from '#platform/method_channel.ts'

test('the phone tells the app where it is, and asks the user to share', async () => {
  document.body.innerHTML = '<div id="screen"></div><aside id="control-strip"></aside>'
  const [app, page] = linkPair()
  const [device, toDevice] = linkPair()
  const heard: unknown[] = []
  new MethodChannel(appLifecycleEventsChannel, app).setMethodCallHandler(
    ({ method, arguments: state }) => {
      // Messages with an argument are noted by it, the others by the name of their method.
      heard.push(state ?? method)
    },
  )
  const appLifecycle = serveAppLifecycle(page)
  const album = hostService(albumFolderChannel, toDevice)
  servePermissions(page, album)
  showSurroundings({ appLifecycle, album, page, device: toDevice })

  await browser.getByRole('button', { name: '返回' }).click()
  await browser.getByRole('button', { name: '退到后台' }).click()
  await pressBrowserBack()
  await browser.getByRole('button', { name: '回到应用' }).click()
  await pressBrowserBack()
  // The browser's back while the app is in the background adds nothing here; only the one after
  // the return does.
  await expect.poll(() => heard).toEqual(['back', 'inactive', 'paused', 'resumed', 'back'])

  const shareSheet = hostService(shareSheetChannel, device)
  // Both offers are out before the click, so the newer one has already replaced the older, which
  // ends with false.
  const offers = ['older', 'newer'].map((template) => shareSheet.offer(template))
  await browser.getByRole('button', { name: '分享' }).click()
  expect(await Promise.all(offers)).toEqual([false, true])

  const closed = shareSheet.offer('template')
  // The dialog has to be open before going back, or the press would go to the app.
  await expect.element(browser.getByRole('dialog', { name: '分享模板' })).toBeVisible()
  await pressBrowserBack()
  expect(await closed).toBe(false)

  const told = shareSheet.tellReceived('/external/shared/cat.mp4')
  await expect.element(browser.getByText('/external/shared/cat.mp4')).toBeVisible()
  await browser.getByRole('button', { name: '返回应用' }).click()
  await told
  // Still five: the back that closed the sheet was not passed on to the app.
  expect(heard).toHaveLength(5)
})

async function pressBrowserBack() {
  const pressed = new Promise((resolve) => {
    // Listens before going back, because `history.back()` returns before the browser has moved.
    window.addEventListener('popstate', resolve, { once: true })
  })
  history.back()
  await pressed
}
