/*
 * Pushes light and dark pages through a Navigator and records what arrives at the host end of a
 * linked pair. The record grows through the whole test and is compared in full, so a needless
 * repeat or a short flicker fails as well.
 */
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
  const open = (name: 'light' | 'dark', settings: Partial<RouteSettings> = {}) => {
    const view = name === 'dark' ? <Dark /> : name
    unawaited(navigator.push({ name, view, ...settings }), name)
  }
  const load = () => new Promise((resolve) => setTimeout(resolve, 200))

  open('light')
  open('dark')
  // The light page before it adds no entry: the state starts as light, and only a change is told.
  await expect.poll(() => told).toEqual(['dark'])
  // The new page loads for 200 ms over the old one. Going from dark to dark must not slip a light
  // entry in between.
  open('dark', { load })
  await expect.poll(() => document.body.textContent).toContain('darkdark')
  open('light', { kind: 'popup' })
  await expect.poll(() => document.body.textContent).toContain('darkdarklight')
  open('light')
  await expect.poll(() => told).toEqual(['dark', 'light'])
  // This closes the light page but not the popup, and the dark page under the popup counts as the
  // top one again.
  navigator.pop()
  await expect.poll(() => told).toEqual(['dark', 'light', 'dark'])
  navigator.popUntil(() => false)
  await expect.poll(() => told).toEqual(['dark', 'light', 'dark', 'light'])
})
