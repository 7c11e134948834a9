import type { ServerResponse } from 'node:http'
import { afterEach, expect, test, vi } from 'vitest'
import { LogPoolManager } from '#packages/plumo_network/index.ts'
import { json, startNetwork } from '#packages/plumo_network/testing/network.ts'
import { files } from '#platform/files.ts'
import { hostLink, LinkBrokenError } from '#platform/host_link.ts'

const network = await startNetwork()
const { calls, cookies, answerWith } = network

afterEach(() => {
  vi.useRealTimers()
})

test('a request is a JSON post to its host', async () => {
  const manager = network.startApp()
  await manager.request({ path: 'rest/list', fields: { body: { word: '春 "节"/', page: 1 } } })
  await manager.request({ path: '/pass/login', customHost: 'https://id.plumo.example' })

  expect(calls).toMatchObject([
    {
      host: 'api.plumo.example',
      path: '/rest/list?stamp=1',
      body: '{"word":"春 \\"节\\"/","page":1}',
    },
    { host: 'id.plumo.example', path: '/pass/login?stamp=1', body: '{}' },
  ])
  expect(calls[0]?.headers).toMatchObject({
    'content-type': 'application/json',
    dock_appversion: 'plumo_1.0.0',
    cookie: 'did=phone-1',
  })
})

test.each([
  {
    reply: { result: 1, data: { id: 7 } },
    response: { success: true, code: 200, message: 'OK', data: { id: 7 } },
  },
  {
    reply: { result: 109, error_msg: '稍后再试' },
    response: { success: false, resultCode: 109, message: '稍后再试', data: null },
  },
  { reply: { result: 0, msg: '一', error_msg: '二' }, response: { message: '一' } },
  { reply: [1], response: { success: false, map: {}, resultCode: 0, isError: false } },
  { status: 404, reply: {}, response: { code: 404, message: 'Not Found', isError: false } },
  {
    status: 500,
    reply: { result: 1 },
    response: { success: false, code: -1, resultCode: 500, isError: true, map: null },
  },
])('the server answers $status $reply', async ({ status = 200, reply, response }) => {
  answerWith(json(reply, status))
  expect(await network.startApp().request({ path: '/x' })).toMatchObject(response)
})

test('a request is timed for the statistics and logged without its secrets', async () => {
  const path = '/rest/vistaStudio/my/product/list'
  answerWith((...values) => setTimeout(() => json({ result: 1 })(...values), 5))
  await network.startApp().request({ path, fields: { body: { page: 1, password: 'secret' } } })

  const uri = `https://api.plumo.example${path}`
  expect(network.events.at(-1)).toEqual({
    name: 'plumo_network_statistics',
    values: {
      uri,
      time: expect.stringMatching(/^\d+ms$/),
      source: 'remote',
      business: '我的页面列表',
      platform: 'vela_network',
    },
  })
  const [logged] = LogPoolManager.instance.requests
  expect(logged).toMatchObject({ url: uri, body: '{"page":1,"password":"***"}' })
})

test('a server that keeps silent is given up after 15 seconds', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const asked = new Promise((resolve) => answerWith(resolve))
  const response = network.startApp().request({ path: '/x' })
  await asked
  await new Promise(setImmediate)
  vi.advanceTimersByTime(15_000)

  const text = 'errorCode：-1，MSG：响应超时'
  expect(await response).toMatchObject({ isError: true, code: -1, message: text })
  expect(network.events.at(-1)).toMatchObject({
    name: 'plumo_network_exception',
    values: { en: text, code: 'receiveTimeout' },
  })
})

test('a reply that trickles in fails after a minute', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const answering = new Promise<ServerResponse>((resolve) => answerWith(resolve))
  let seconds = 0
  const lasted = network
    .startApp()
    .request({ path: '/x' })
    .then(({ message }) => ({ seconds, message }))
  const reply = await answering
  while (!reply.destroyed) {
    reply.write(' ')
    // Server, phone and app share this thread: after some turns the chunk has arrived.
    for (let turn = 0; turn < 20; turn++) await new Promise(setImmediate)
    vi.advanceTimersByTime(1000)
    seconds++
  }
  expect(await lasted).toEqual({ seconds: 60, message: 'errorCode：-1，MSG：响应超时' })
})

test('the same request object ends its older call, and the newer one can be cancelled', async () => {
  const manager = network.startApp()
  const request = { path: '/x' }
  answerWith(() => {})
  const first = manager.request(request)
  const second = manager.request(request)

  expect(await first).toMatchObject({ isError: true, message: 'errorCode：-1，MSG：请求取消' })
  expect(manager.cancelRequest(request)).toBe(true)
  expect(await second).toMatchObject({ isError: true })
  expect(manager.cancelRequest(request)).toBe(false)
})

const cookiesOfLast = () => calls.at(-1)?.headers.cookie

test('nothing of a login is sent after the logout', async () => {
  const manager = network.startApp()
  answerWith((response) => {
    response.setHeader('set-cookie', ['userId=7; domain=plumo.example', 'region=south'])
    response.end()
  })
  cookies.userId = '7'
  await manager.request({ path: '/refresh', fields: { cookies: { passToken: 'secret' } } })
  expect(cookiesOfLast()).toBe('did=phone-1; userId=7; passToken=secret')

  cookies.userId = null
  await manager.request({ path: '/x' })
  expect(cookiesOfLast()).toBe('region=south; did=phone-1')
})

test.each([
  { api: 'https://api.plumo.example', file: 'https://static.plumo.example', isShared: true },
  { api: 'https://plumo.shop.com.cn', file: 'https://stranger.shop.com.cn', isShared: false },
  { api: network.origin, file: network.origin, isShared: true },
  { api: 'https://api.plumo.example', file: network.origin, isShared: false },
])('a login at $api is shown to $file: $isShared', async ({ api, file, isShared }) => {
  const manager = network.startApp()
  await manager.request({ path: '/x', customHost: api })
  expect(cookiesOfLast()).toBe('did=phone-1')
  await manager.download(`${file}/a`, '/temporary/a')
  expect(cookiesOfLast()).toBe(isShared ? 'did=phone-1' : undefined)
})

test('a download can be tried again after the link to the phone broke', async () => {
  const manager = network.startApp()
  const url = 'https://static.plumo.example/song.mp3'
  const onDownloadFailure = vi.fn()
  vi.spyOn(hostLink, 'send').mockRejectedValueOnce(new LinkBrokenError('gone'))
  expect(await manager.download(url, '/temporary/linked.mp3', { onDownloadFailure })).toBe(false)
  expect(onDownloadFailure).toHaveBeenCalledOnce()
  expect(await manager.download(url, '/temporary/linked.mp3')).toBe(true)
})

test('a download is there whole or not at all, and can be tried again', async () => {
  const manager = network.startApp()
  const url = 'https://static.plumo.example/song.mp3?sign=a%20b'
  const target = '/temporary/song.mp3'
  const reports: unknown[] = []
  const callBack = {
    onDownloadProgressUpdate: (_: string, percent: number) => reports.push(percent),
    onDownloadSuccess: (...values: unknown[]) => reports.push(values),
    onDownloadFailure: (...values: unknown[]) => reports.push(values),
  }

  answerWith((response) => response.writeHead(404).end())
  expect(await manager.download(url, target, callBack)).toBe(false)
  expect(reports).toEqual([[0, 'errorCode：404，MSG：无法连接服务器', url, 'badStatus']])
  expect(await manager.download(url, '/nowhere/song.mp3')).toBe(false)
  expect(await files.exists(target)).toBe(false)

  reports.length = 0
  answerWith((response) => response.writeHead(200, { 'content-length': 4 }).end('song'))
  const running = manager.download(url, target, callBack)
  expect(await manager.download(url, target, callBack)).toBe(false)
  expect(await running).toBe(true)
  expect(reports).toEqual([100, [target, url]])
  expect(await files.readText(target)).toBe('song')
  expect(calls.at(-1)?.path).toBe('/song.mp3?sign=a%20b&stamp=1')
})
