import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import type { NavigatorInfo } from '#packages/q_debug_tools/contract.ts'
import { introduceApp } from '#packages/q_debug_tools/src/debugged_app.ts'
import { NavigatorHandler } from '#packages/q_debug_tools/src/webserver/handlers/navigator_handler.ts'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer, overlays } from '#toolkit/overlays.tsx'
import { watchScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const handler = new NavigatorHandler()
const root = document.body.appendChild(document.createElement('div'))
root.style.cssText = 'position: absolute; inset: 20px 0 0 30px'
watchScreen(root)

const inner = new Navigator()
const outer = new Navigator()
const open = (navigator: Navigator, name: string, view = <p>{name}</p>) =>
  unawaited(navigator.push({ name, view, arguments: { id: 7n, project: {} } }), name)
open(inner, 'home of the panel')
open(outer, '/')
open(outer, 'panel', <NavigatorView navigator={inner} />)
open(outer, 'about')
flushSync(() =>
  createRoot(root).render(
    <OverlayLayer>
      <NavigatorView navigator={outer} />
    </OverlayLayer>,
  ),
)
const pushed: string[] = []
introduceApp({
  root,
  pushNamed: async (url) => {
    if (url === 'plumo://dock/nowhere') throw new Error('路由不存在')
    pushed.push(url)
  },
})

const readState = async (): Promise<NavigatorInfo> => (await call('/state')).data

async function call(path: string, body?: object) {
  const response = await handler.answer(
    new Request(`http://debug/api/navigator${path}`, {
      method: body ? 'POST' : 'GET',
      body: body ? JSON.stringify(body) : null,
    }),
  )
  return response?.json()
}

test('a browser sees the open pages, opens one, and closes one with all above it', async () => {
  await expect
    .poll(async () => (await readState()).routes.map(({ settings }) => settings))
    .toEqual([
      'RouteSettings("/", {id: 7, project: …})',
      'RouteSettings("panel", {id: 7, project: …})',
      'RouteSettings("about", {id: 7, project: …})',
    ])
  const [home, panel, about] = (await readState()).routes
  expect([home, panel, about].map((route) => route?.isCurrent)).toEqual([false, false, true])
  expect(home?.childNavigators).toEqual([])
  expect(panel?.childNavigators[0]?.routes).toHaveLength(1)
  expect(about).toMatchObject({ top: 0, left: 0, width: root.clientWidth })

  await call('/push', { url: 'plumo://dock/about' })
  expect(await call('/push', { url: 'plumo://dock/nowhere' })).toMatchObject({
    code: 500,
    message: '路由不存在',
  })
  expect(pushed).toEqual(['plumo://dock/about'])

  expect((await call('/pop', { name: 'ModalRoute#none' })).message).toBe('route not found')
  await call('/pop', { name: panel?.name })
  expect(outer.routes.value.map(({ name }) => name)).toEqual(['/'])
  await call('/pop', { name: home?.name })
  expect(outer.routes.value).toHaveLength(1)
})

test('dialogs lie over the pages, and can be closed like them', async () => {
  open(outer, 'about')
  const ask = (label: string) => {
    const view = <section aria-label={label}>?</section>
    return flushSync(() => overlays.open(view, { barrier: 'red', onBack: () => {} }))
  }
  const [first, second] = [ask('save'), ask('delete')]
  flushSync(() => overlays.open('toast', { touchable: false }))
  const { routes } = await readState()
  expect(routes.slice(2).map(({ settings }) => settings)).toEqual([
    'Dialog("save")',
    'Dialog("delete")',
  ])
  expect(routes.map(({ isCurrent }) => isCurrent)).toEqual([false, false, false, true])

  await call('/pop', { name: routes[3]?.name })
  await second.closed
  expect((await readState()).routes).toHaveLength(3)
  await call('/pop', { name: routes[1]?.name })
  await first.closed
  expect((await readState()).routes).toHaveLength(1)
})
