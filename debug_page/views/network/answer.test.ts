import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import type { Capture, HookConfig } from '#packages/q_debug_tools/contract.ts'
import { urlExpression } from '#packages/q_debug_tools/src/http/httphook/hook_config.ts'
import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { NetworkDebugger } from '#packages/q_debug_tools/src/http/network_debugger.ts'
import { WebServer } from '#packages/q_debug_tools/src/webserver/web_server.ts'
import { sendHttp } from '#platform/http.ts'

startDevice()
const phone = WebServer.instance
const call = globalThis.fetch
vi.stubGlobal('sessionStorage', {
  getItem: (key: string) => (key === 'pin' ? phone.pin : null),
  setItem() {},
})
vi.stubGlobal('fetch', (path: string, init: RequestInit) => call(phone.url + path, init))
const asked = vi.fn(async () => true)
vi.doMock('#debug_page/parts/dialog.tsx', () => ({ confirmed: asked }))

const site = createServer((_, response) => response.end('from the server'))
let origin = ''
beforeAll(async () => {
  await once(site.listen(0, '127.0.0.1'), 'listening')
  origin = `http://127.0.0.1:${(site.address() as AddressInfo).port}`
  await NetworkDebugger.instance.init()
  await phone.start()
})
afterAll(async () => {
  site.close()
  await HttpHookController.instance.setEnable(false)
  await phone.stop()
})

const captured = (url: string, hookConfig: HookConfig | null = null) =>
  ({ uuid: crypto.randomUUID(), url, statusCode: 200, hookConfig }) as Capture

const load = () => import('#debug_page/views/network/answer.ts')
/** Sends a request, and resolves with the text that the app gets. */
const next = async (url: string) =>
  String(Buffer.from((await sendHttp({ method: 'GET', url })).body))
const api = 'https://api.plumo.example/rest/vistaStudio'

test.each([
  [`${api}/feed/list?qtimestamp=1`, `${api}/feed/list?qtimestamp=2&a=http://b/c`, true],
  [`${api}/feed/list?qtimestamp=1`, `${api}/feed/list/top?qtimestamp=1`, false],
  [`${api}/feed/list`, `${api}/feed/list`, true],
  [`${api}/a(1)+[b].json`, `${api}/a(1)+[b].json`, true],
])('the rule made from %s matches %s: %s', async (captured, asked, fits) => {
  const { patternOf } = await load()
  expect(urlExpression(patternOf(captured)).test(asked)).toBe(fits)
})

test('the next request gets the text, despite other rules and without a server', async () => {
  const { answerWith } = await load()
  const { saveRule } = await import('#debug_page/views/network/captures.ts')
  for (const text of ['first', 'second']) {
    await saveRule({
      enable: true,
      uriPattern: '**',
      modifyResponse: true,
      modifyResponseBody: text,
    })
  }
  expect(await answerWith(captured(`${origin}/a?t=1`), 'mine')).toBe(true)
  expect(await next(`${origin}/a?t=2`)).toBe('mine')
  expect(asked).toHaveBeenCalledOnce()

  const nobody = 'http://127.0.0.1:1/b'
  await expect(next(nobody)).rejects.toThrow()
  await answerWith({ ...captured(nobody), statusCode: null }, 'by phone')
  expect(await next(nobody)).toBe('by phone')
})

test('a tester edits an answer again where it is seen, and begins anew with any other reply', async () => {
  const { answerOf, answerWith, editedRule } = await load()
  const { readRules, saveRule } = await import('#debug_page/views/network/captures.ts')
  const url = `${origin}/edited`
  const editedText = async (capture: Capture) => {
    const rule = editedRule(capture, await readRules())
    return rule && answerOf(rule)
  }
  const source = captured(url)
  expect(await editedText(source)).toBeUndefined()
  await answerWith(source, 'old')
  const old = (await readRules()).at(-1) as HookConfig & { id: number }
  expect(await editedText(source)).toBe('old')
  expect(await editedText(captured(url, old))).toBe('old')
  expect(await editedText(captured(url))).toBeUndefined()

  await saveRule({ ...old, enable: false })
  expect(await editedText(source)).toBeUndefined()
  await answerWith(captured(url), 'new')
  expect(await next(url)).toBe('new')
  expect(await readRules()).toContainEqual({ ...old, enable: false })
})
