import { once } from 'node:events'
import {
  createServer,
  get,
  type IncomingMessage,
  type RequestListener,
  type Server,
} from 'node:http'
import { createServer as createSecureServer } from 'node:https'
import { type AddressInfo, connect } from 'node:net'
import { buffer } from 'node:stream/consumers'
import { afterAll, beforeAll, beforeEach, expect, onTestFinished, test } from 'vitest'
import { siteCertificate, siteKey } from '#host/testing/site_certificate.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { readHookConfig } from '#packages/q_debug_tools/src/http/httphook/hook_config.ts'
import { signChangedRequests } from '#packages/q_debug_tools/src/http/httphook/http_hook.ts'
import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { HttpHookLocalService } from '#packages/q_debug_tools/src/http/httphook/http_hook_local_service.ts'
import { HttpThrottleController } from '#packages/q_debug_tools/src/http/httphook/http_throttle_controller.ts'
import { NetworkDebugger } from '#packages/q_debug_tools/src/http/network_debugger.ts'
import {
  endIntervention,
  followInterventions,
  interventions,
} from '#packages/q_debug_tools/src/interventions/interventions.ts'
import { replaceDebugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { WebServer } from '#packages/q_debug_tools/src/webserver/web_server.ts'
import { directories, files } from '#platform/files.ts'
import { type HttpProgress, type HttpRequest, sendHttp } from '#platform/http.ts'
import { preferences } from '#platform/preferences.ts'

startDevice()
const tools = NetworkDebugger.instance
const capture = HttpHookController.instance
const throttle = HttpThrottleController.instance
const printed: string[] = []
replaceDebugPrint((line) => printed.push(line))

const servers: Server[] = []
async function serve(listener: RequestListener, server = createServer()): Promise<string> {
  servers.push(server.on('request', listener))
  await once(server.listen(0, '127.0.0.1'), 'listening')
  return `127.0.0.1:${(server.address() as AddressInfo).port}`
}

/** The address of a server that echoes its requests. */
let origin = ''
let proxy = ''
const proxied: string[] = []
beforeAll(async () => {
  origin = `http://${await serve(async (request, response) => {
    const type = request.url === '/picture' ? 'image/png' : 'application/json; charset=utf-8'
    response.setHeader('content-type', type)
    response.end(JSON.stringify([request.method, request.url, String(await buffer(request))]))
  })}`
  proxy = await serve((request, response) => {
    proxied.push(request.url ?? '')
    response.end('by proxy')
  })
  await tools.init()
})
afterAll(() => {
  for (const server of servers) server.close().closeAllConnections()
})
beforeEach(async () => {
  for (const { id } of capture.hookConfigs) await capture.delete(Number(id))
  capture.clearArchive()
  await capture.setEnable(true)
})

const rule = (fields: object) => readHookConfig({ enable: true, uriPattern: '**', ...fields })
const text = (bytes: Uint8Array | null) => bytes && new TextDecoder().decode(bytes)
async function send(path: string, more: Partial<HttpRequest> = {}): Promise<string | null> {
  return text((await sendHttp({ method: 'get', url: origin + path, ...more })).body)
}
const post: Partial<HttpRequest> = {
  method: 'POST',
  headers: [['Content-Type', 'text/plain']],
  body: Buffer.from('数据'),
}

test('requests are recorded only while capture is on', async () => {
  expect(await send('/a?b=1', post)).toBe('["POST","/a?b=1","数据"]')
  await capture.setEnable(false)
  await send('/unseen')
  const [archive, ...others] = capture.httpArchives
  expect(others).toEqual([])
  expect(archive).toMatchObject({
    status: 'Complete',
    method: 'POST',
    url: `${origin}/a?b=1`,
    statusCode: 200,
    responseLength: 26,
    requestHeaders: { 'content-type': ['text/plain'] },
    responseHeaders: { 'content-type': ['application/json; charset=utf-8'] },
    hookConfig: null,
    responseConnectInfo: { remoteAddress: '127.0.0.1', remotePort: Number(new URL(origin).port) },
  })
  expect(text(archive?.requestBody ?? null)).toBe('数据')
  expect(text(archive?.responseBody ?? null)).toBe('["POST","/a?b=1","数据"]')
})

test('a failed request is recorded with its end time and the reason', async () => {
  const gone = `http://${await serve((request) => request.socket.destroy())}`
  await expect(sendHttp({ method: 'GET', url: gone })).rejects.toThrow()
  expect(capture.httpArchives).toMatchObject([
    {
      status: 'Connecting',
      statusCode: null,
      end: expect.any(Number),
      failure: expect.stringMatching(/^连接失败：/),
    },
  ])
})

test('a request that a rule has changed is signed again', async () => {
  signChangedRequests(async (request) => ({ ...request, url: `${request.url}?signed` }))
  onTestFinished(() => signChangedRequests(async (request) => request))
  expect(await send('/a', post)).toBe('["POST","/a","数据"]')
  await capture.add(rule({ modifyRequest: true, modifyRequestBody: '改过' }))
  expect(await send('/a', post)).toBe('["POST","/a?signed","改过"]')
})

test('the settings that affect requests are listed, and can be switched off there', async () => {
  const titles = () => interventions.value.map(({ title }) => title)
  followInterventions()
  expect(titles()).toEqual(['抓包'])
  await capture.add(rule({ uriPattern: 'http://a.example/' }))
  await capture.add(rule({ enable: false }))
  throttle.setLimitUpload(true, 20)
  await tools.setProxyIp('127.0.0.1')
  await tools.setProxyPort('1')
  await tools.setEnableProxy(true)
  expect(titles()).toEqual([
    '网络代理 127.0.0.1:1',
    '限速：上行 20 KB/s',
    '1 条规则改写请求',
    '抓包',
  ])

  await expect(send('/a')).rejects.toThrow('网络代理 127.0.0.1:1 连不上')
  expect(interventions.value[0]).toMatchObject({ name: 'proxy', isBroken: true })
  for (const { name } of interventions.value) await endIntervention(name)
  expect(titles()).toEqual([])
  expect(await send('/a')).toBe('["GET","/a",""]')
  expect(capture.hookConfigs.map(({ enable }) => enable)).toEqual([false, false])
})

test('the first matching rule changes request and reply; the record has the original', async () => {
  await capture.add(rule({ enable: false, modifyResponse: true, modifyResponseBody: 'off' }))
  await capture.add(rule({ uriPattern: '**/other', modifyResponse: true }))
  await capture.add(rule({ modifyRequest: true, modifyResponse: true, modifyResponseBody: '换了' }))
  await capture.add(rule({ modifyResponse: true, modifyResponseBody: 'too late' }))
  expect(await send('/a', post)).toBe('换了')
  const [archive] = capture.httpArchives
  expect(text(archive?.requestBody ?? null)).toBe('数据')
  expect(text(archive?.responseBody ?? null)).toBe('["POST","/a",""]')
})

test.each(['(', null])(
  'a rule with the pattern %s does not affect requests, on or off',
  async (pattern) => {
    await capture.add(rule({ uriPattern: pattern, enable: false }))
    await capture.add(rule({ uriPattern: pattern }))
    printed.length = 0
    await capture.add(rule({ uriPattern: '**/a', modifyResponse: true, modifyResponseBody: 'b' }))
    expect([await send('/a'), await send('/b')]).toEqual(['b', '["GET","/b",""]'])
    expect(printed.filter((line) => line.includes('fits no request'))).toHaveLength(1)
  },
)

test('a rule can redirect a request, or answer it with a text', async () => {
  const id = await capture.add(rule({ mapRemote: true, mapRemoteUrl: `${origin}/other` }))
  expect(await send('/a')).toBe('["GET","/other",""]')
  expect(capture.httpArchives[0]?.url).toBe(`${origin}/a`)

  const local = { id, mapRemote: true, mapLocal: true, mapLocalBody: '{"own": 1}' }
  expect(await capture.update(rule(local))).toBe(1)
  expect(await send('/a', post)).toBe('{"own": 1}')
  expect(capture.httpArchives[1]?.responseHeaders?.['content-type']).toEqual([
    'application/json;charset=UTF-8',
  ])
  expect((await sendHttp({ method: 'PUT', url: origin })).status).toBe(404)
  // A web page may use a host name of its own for the phone, to read the reply.
  const foreign = get(HttpHookLocalService.instance.uriOf(id), {
    headers: { host: 'site.example' },
  })
  const [answer] = (await once(foreign, 'response')) as [IncomingMessage]
  expect(answer.resume().statusCode).toBe(404)
  await capture.setEnable(false)
  expect(await send('/a')).toBe('["GET","/a",""]')
})

test("a rule for all addresses does not apply to the page in the tester's browser", async () => {
  await capture.add(rule({ modifyResponse: true, modifyResponseBody: 'changed' }))
  const server = WebServer.instance
  server.staticContentOrigin = origin
  await server.start()
  onTestFinished(() => server.stop())
  expect(await (await fetch(`${server.url}/index.html`)).text()).toContain('index.html')
  expect(capture.httpArchives).toEqual([])
})

test('a rule also changes replies in files, and the record has the original', async () => {
  await capture.add(rule({ modifyResponse: true, modifyResponseBody: 'changed' }))
  const saveAs = `${directories.temporary}/saved.json`
  await send('/a', { saveAs })
  expect(await files.readText(saveAs)).toBe('changed')
  expect(text(capture.httpArchives[0]?.responseBody ?? null)).toBe('["GET","/a",""]')
  await send('/picture', { saveAs })
  expect(capture.httpArchives[1]).toMatchObject({ responseLength: 21, responseBody: null })
})

test('the throttle delays bodies, reports their progress and can be cancelled', async () => {
  throttle.setLimitDownload(true, 1)
  throttle.setLimitUpload(true, 1)
  throttle.resetStatistics()
  const progress: HttpProgress[] = []
  const begun = performance.now()
  const body = Buffer.alloc(120)
  const url = `${origin}/picture`
  await sendHttp({ method: 'POST', url, body }, { onProgress: (step) => progress.push(step) })
  expect(performance.now() - begun).toBeGreaterThan(350)
  const sent = progress.filter(({ direction }) => direction === 'send')
  expect(sent.map(({ done, total }) => [done, total])).toEqual([
    [50, 120],
    [100, 120],
    [120, 120],
  ])
  expect(throttle.totalUp.value).toBe(120)

  const leaving = new AbortController()
  const left = sendHttp({ method: 'POST', url, body }, { signal: leaving.signal })
  leaving.abort()
  await expect(left).rejects.toMatchObject({ kind: 'cancelled' })

  // Waiting bodies pass at once when the limit is removed.
  const large = send('/picture', { method: 'POST', body: Buffer.alloc(10_000_000) })
  throttle.setLimitDownload(false, 1)
  throttle.setLimitUpload(false, 1)
  expect(await large).toContain('POST')
})

test('all requests except those for the texts of rules go through the proxy', async () => {
  await tools.setEnableProxy(true)
  await expect(send('/a')).rejects.toThrow()
  const [ip = '', port = ''] = proxy.split(':')
  await tools.setProxyIp(ip)
  await preferences.write('KEY_PROXY_PORT', port)
  await capture.setEnable(false)
  expect(await send('/a')).toBe('by proxy')
  await capture.setEnable(true)
  expect(await send('/b')).toBe('by proxy')
  await capture.add(rule({ mapLocal: true, mapLocalBody: 'own' }))
  expect(await send('/c')).toBe('own')
  expect(proxied).toEqual([`${origin}/a`, `${origin}/b`])
  await tools.setEnableProxy(false)
  await capture.setEnable(false)
  expect(await send('/a')).toBe('["GET","/a",""]')
})

test('HTTPS passes a proxy whose certificate the tester has installed', async () => {
  const site = createSecureServer({ key: siteKey, cert: siteCertificate })
  const [, sitePort] = (await serve((_, response) => response.end('secure'), site)).split(':')
  const tunnels = createServer().on('connect', (_, socket) => {
    socket.write('HTTP/1.1 200 OK\r\n\r\n')
    socket.pipe(connect(Number(sitePort), '127.0.0.1')).pipe(socket)
  })
  const [ip = '', port = ''] = (await serve(() => {}, tunnels)).split(':')
  await tools.setProxyIp(ip)
  await tools.setProxyPort(port)
  await tools.setEnableProxy(true)
  const request = { method: 'GET', url: 'https://site.test/' }
  await expect(sendHttp(request)).rejects.toThrow()
  await files.writeText('/support/proxy-ca.pem', siteCertificate)
  expect(text((await sendHttp(request)).body)).toBe('secure')
  await tools.setEnableProxy(false)
  await expect(sendHttp({ ...request, url: `https://127.0.0.1:${sitePort}/` })).rejects.toThrow()
})

test('the last 200 requests are kept', async () => {
  for (let count = 0; count < 201; count++) await send(`/${count}`)
  expect(capture.httpArchives).toHaveLength(200)
  expect(capture.httpArchives[0]?.url).toBe(`${origin}/1`)
})
