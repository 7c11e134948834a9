import { beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { phoneLink } from '#host/page/phone_link.ts'
import { serveScreenPreview } from '#host/page/screen_preview/screen_preview.ts'
import type { WidgetNode } from '#packages/q_debug_tools/contract.ts'
import { introduceApp } from '#packages/q_debug_tools/src/debugged_app.ts'
import { replaceDebugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { WebServer } from '#packages/q_debug_tools/src/webserver/web_server.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { files } from '#platform/files.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { socketLink } from '#platform/socket_link.ts'
import { watchScreen } from '#toolkit/screen.ts'

const server = WebServer.instance
const root = document.body.appendChild(document.createElement('div'))
root.style.cssText = 'position: absolute; left: 20px; top: 30px; width: 200px; height: 300px'
root.innerHTML = `
  <div inert><p>below the dialog</p></div>
  <div style="background: rgb(0, 122, 255); font: 500 14px Roboto">
    <b style="color: rgb(255, 0, 0)">现在<i style="opacity: 0">nothing</i>登录</b>
  </div>
  <div style="border-radius: 4px; background: white">x</div>
  <img style="object-fit: cover" width="10" height="10" alt="">
  <p style="position: absolute; margin: 0; top: 290px">half</p>
  <p style="position: absolute; top: 400px">outside</p>`

beforeAll(async () => {
  replaceDebugPrint(() => {})
  const [app, page] = linkPair()
  serveScreenPreview(page, root)
  connectHost(phoneLink(app, socketLink()))
  await loadDeviceInfo()
  watchScreen(root)
  introduceApp({ root, pushNamed: async () => {} })
  await server.start()
  return () => server.stop()
})

/**
 * Calls the server from another origin, from which it accepts a PIN only together with the token.
 */
const call = (path: string, method = 'GET') =>
  fetch(`${server.url}/api${path}?Pin=${server.pin}&Token=${server.token}`, { method })

test('a designer gets a picture of the app, with its visible elements', async () => {
  expect((await call('/uicheck/screenshot')).status).toBe(404)
  const { data } = await (await call('/uicheck/capture', 'POST')).json()
  expect(data).toMatchObject({ screenWidth: 200, screenHeight: 300 })
  const nodes: WidgetNode[] = data.rootWidget.children
  expect(nodes.map(({ name, data }) => data ?? name)).toEqual([
    'ColoredBox',
    '现在登录',
    'DecoratedBox',
    'x',
    'RawImage',
    'half',
  ])
  expect(nodes[1]?.attrs).toMatchObject({
    color: 'Color(0xffff0000)',
    family: 'Roboto',
    size: '14',
    weight: 'FontWeight.w700',
  })
  expect(nodes[0]).toMatchObject({ left: 0, width: 200 })

  const picture = await fetch(`${server.url}/api/uicheck/${data.screenshot}`)
  const bitmap = await createImageBitmap(await picture.blob())
  expect([bitmap.width, bitmap.height]).toEqual([200 * devicePixelRatio, 300 * devicePixelRatio])
})

test('a browser watches the screen, and finds its pictures and films on the phone', async () => {
  expect((await call('/screenrecorder/previewcgi/a')).status).toBe(404)
  await call('/screenrecorder/startPreview', 'POST')
  const stream = await call('/screenrecorder/previewcgi/a')
  expect(stream.headers.get('content-type')).toContain('multipart/x-mixed-replace')
  const reader = stream.body?.getReader()
  const { value } = (await reader?.read()) ?? {}
  expect(new TextDecoder().decode(value?.slice(0, 45))).toBe(
    '--boundaryaaaaaxiba\r\nContent-Type: image/jpeg',
  )
  await reader?.cancel()

  const socket = new WebSocket(
    `${server.url.replace('http', 'ws')}/api/screenrecorder/previewws/1?Token=${server.token}`,
  )
  const message = await new Promise<Blob>((resolve) => {
    socket.onmessage = ({ data }) => resolve(data)
  })
  const [length = ''] = (await message.text()).split('\r\n')
  expect(Number.parseInt(length, 16)).toBe(message.size - length.length - 4)

  await call('/screenrecorder/takeCapture', 'POST')
  const { data } = await (await call('/screenrecorder/state')).json()
  expect(data.previewing).toBe(true)
  expect((await files.list(data.dir))[0]).toMatch(
    /^screenshot-\d{4}-\d\d-\d\d \d\d-\d\d-\d\d\.png$/,
  )
  // The preview ends with its last viewer, not with the first one.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const isPreviewing = async () => {
    vi.advanceTimersByTime(5_000)
    return (await (await call('/screenrecorder/state')).json()).data.previewing
  }
  await call('/screenrecorder/startPreview', 'POST')
  expect(await isPreviewing()).toBe(true)
  socket.close()
  await expect.poll(isPreviewing).toBe(false)

  vi.useRealTimers()
  await call('/screenrecorder/startPreview', 'POST')
  await call('/screenrecorder/startRecordToFile', 'POST')
  await server.start()
  const state = await (await call('/screenrecorder/state')).json()
  expect(state.data).toMatchObject({ previewing: false, recording: false })
})
