import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { type Ground, statusBarChannel } from '#platform/screen.ts'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { Navigator, type RouteSettings } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

function Dark() {
  useDarkTop()
  return 'dark'
}

test('the phone hears what its status bar lies on, of covered and of closed pages too', async () => {
  const told: Ground[] = []
  const [app, host] = linkPair()
  connectHost(app)
  serveHostService(statusBarChannel, host, {
    async showOn(ground) {
      told.push(ground)
    },
  })
  const navigator = new Navigator()
  createRoot(document.body).render(<NavigatorView navigator={navigator} />)
  const open = async (name: 'light' | 'dark', settings: Partial<RouteSettings> = {}) => {
    const view = name === 'dark' ? <Dark /> : name
    unawaited(navigator.push({ name, view, ...settings }), name)
    await rest()
  }
  const rest = () => new Promise((resolve) => setTimeout(resolve, 400))
  const load = () => new Promise((resolve) => setTimeout(resolve, 200))

  await open('light')
  expect(told).toEqual([])
  await open('dark')
  await open('dark', { load })
  await open('light', { kind: 'popup' })
  expect(told).toEqual(['dark'])
  await open('light')
  expect(told).toEqual(['dark', 'light'])
  navigator.pop()
  await rest()
  expect(told).toEqual(['dark', 'light', 'dark'])
  navigator.popUntil(() => false)
  await rest()
  expect(told).toEqual(['dark', 'light', 'dark', 'light'])
})
