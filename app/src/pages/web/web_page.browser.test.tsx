import { createRoot } from 'react-dom/client'
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import WebPage from '#app/pages/web/web_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import {
  type DeviceInfo,
  type DeviceInfoService,
  deviceInfoChannel,
  loadDeviceInfo,
} from '#platform/device_info.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

const [app, host] = linkPair()
const phone = { siteAddresses: { 'www.plumo.example': location.origin } }
serveHostService<Pick<DeviceInfoService, 'read'>>(deviceInfoChannel, host, {
  read: async () => phone as unknown as DeviceInfo,
})
connectHost(app)
await loadDeviceInfo()
unawaited(appNavigator.push({ name: '/', view: '首页' }), 'the first page')
createRoot(document.body).render(<NavigatorView navigator={appNavigator} />)
beforeEach(() => appNavigator.popUntil(() => false))

const title = page.getByRole('heading')

async function openWebPage() {
  const view = <WebPage url="https://www.plumo.example/README.md" />
  const closed = appNavigator.push({ name: 'web', view, transition: 'none' })
  const content = page.getByTitle('网页')
  await expect.element(content).toBeVisible()
  await expect.element(page.getByRole('progressbar')).not.toBeInTheDocument()
  const frame = (content.element() as HTMLIFrameElement).contentWindow as typeof window
  return { closed, frame }
}

const postScript = (message: object) => {
  const data = { channel: 'PlumoToviChannel', message: JSON.stringify(message) }
  return `parent.postMessage(${JSON.stringify(data)}, '*')`
}

test('a page names itself, hands over a token and is called back', async () => {
  const { closed, frame } = await openWebPage()
  const post = (message: object) => frame.eval(postScript(message))
  post({ _method: 'setPageTitle', title: '安全验证' })
  await expect.element(title).toHaveTextContent('安全验证')
  post({ _method: 'setPageTitle', title: 7 })
  post({ _method: 'setSlideBack' })
  post({ _method: 'submitData', data: 'none', callback: 'cb' })

  const answer = new Promise((resolve) => {
    frame.addEventListener('message', ({ data }) => resolve(data), { once: true })
  })
  expect(await answer).toMatchObject({ callback: 'cb', argument: '{}' })
  await expect.element(title).toHaveTextContent('安全验证')
  post({ _method: 'submitData', type: 'captcha', data: { token: 'proof' } })
  expect(await closed).toEqual({ type: 'captcha', token: 'proof' })
})

test('nobody else can speak for the page', async () => {
  const { frame } = await openWebPage()
  const forged = postScript({ _method: 'setPageTitle', title: '假的' })
  const heard: string[] = []
  window.addEventListener('message', ({ origin }) => heard.push(origin))

  const stranger = document.body.appendChild(document.createElement('iframe'))
  stranger.contentWindow?.window.eval(forged)
  // Its own window, but another site by now.
  frame.location.href = `data:text/html,<script>${encodeURIComponent(forged)}</script>`
  await expect.poll(() => heard).toEqual([location.origin, 'null'])
  expect(title.query()).toBeNull()
})
