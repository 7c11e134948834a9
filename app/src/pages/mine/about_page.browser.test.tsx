/*
 * Renders the about page in a browser and checks that a double tap on its logo opens the debugging
 * tools for a beta package name, but not for the ordinary one. One end of a linked pair plays the
 * host and answers with the current `packageName`. The page reads the device info synchronously
 * while it renders, so each half of the test loads the info first, then opens the page, then taps.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import * as DebuggerEntrance from '#app/debug/debugger_entrance.ts'
import AboutPage from '#app/pages/mine/about_page.tsx'
import { type DeviceInfoService, deviceInfoChannel, loadDeviceInfo } from '#platform/device_info.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { watchScreen } from '#toolkit/screen.ts'
import { finger } from '#toolkit/testing/hand.ts'
import { unawaited } from '#toolkit/unawaited.ts'

let packageName = 'com.plumo.dock'
const [app, host] = linkPair()
// The host answers no other call.
serveHostService<Pick<DeviceInfoService, 'read'>>(deviceInfoChannel, host, {
  // Reads `packageName` anew at each call, so a changed name takes effect with the next
  // `loadDeviceInfo`.
  read: async () => ({
    platform: 'ios',
    model: '',
    maker: '',
    systemVersion: '',
    installationId: '',
    isPhysicalDevice: true,
    appVersion: '1.0.0',
    buildNumber: '7',
    packageName,
    appName: '',
    filesUrl: '',
    siteAddresses: {},
  }),
})
connectHost(app)
watchScreen(document.body)

const navigator = new Navigator()
const open = () => {
  const route = { name: 'about', view: <AboutPage />, transition: 'none' } as const
  // `flushSync` makes React commit the updates of this call before `open` returns, so that the
  // search for the logo does not start on the page being replaced.
  flushSync(() => unawaited(navigator.replace(route), 'the about page'))
}
createRoot(document.body).render(
  <OverlayLayer>
    <NavigatorView navigator={navigator} />
  </OverlayLayer>,
)

async function tapLogoTwice() {
  const logos = () => [...document.querySelectorAll('img[src*="logo"]')]
  await expect.poll(logos).toHaveLength(1)
  const [place] = logos().map((logo) => logo.getBoundingClientRect())
  // The logo is 89 pixels wide and high, so 40 from its corner is close to the middle.
  await finger.doubleTap((place?.x ?? 0) + 40, (place?.y ?? 0) + 40)
}

test('two taps on the logo of a beta build open its tools', async () => {
  const button = page.getByRole('button', { name: '调试工具' })
  await loadDeviceInfo()
  open()
  await tapLogoTwice()
  await DebuggerEntrance.init(document.body)
  await expect.element(button).not.toBeInTheDocument()

  packageName = 'com.plumo.dock.beta'
  await loadDeviceInfo()
  open()
  await tapLogoTwice()
  await button.click()
  await page.getByRole('button', { name: 'App信息' }).click()
  await expect.element(page.getByText('com.plumo.dock.beta')).toBeVisible()
})
