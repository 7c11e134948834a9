import { once } from 'node:events'
import { createServer, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import { webPages } from '#platform/web_pages.ts'

startDevice()
const options = { channel: 'App', startScript: 'started()', appOrigin: 'http://localhost:4300' }
const asFrame = { 'sec-fetch-dest': 'iframe', 'sec-fetch-site': 'cross-site' }

const answers: Record<string, RequestListener> = {
  '/page': (_request, response) => {
    response.setHeader('x-frame-options', 'DENY')
    response.setHeader('content-security-policy', "default-src 'self'; frame-ancestors 'none'")
    response.setHeader('set-cookie', 'user=7; Path=/; HttpOnly; Secure')
    response.setHeader('content-type', 'text/html')
    response.end('<!-- new --><!DOCTYPE html><p>页面')
  },
  '/cookies': ({ headers }, response) => {
    const { cookie, host, referer, origin, 'sec-fetch-site': from } = headers
    response.end(JSON.stringify([cookie, host, referer, origin, from]))
  },
  '/breaks': (_request, response) => {
    response.writeHead(200, { 'content-type': 'text/html', 'content-length': 1000 })
    response.write('<p>half', () => response.destroy())
  },
  '/missing': (_request, response) =>
    response.writeHead(404, { 'content-type': 'text/plain' }).end('half a word'),
  '/moved': (_request, response) => response.writeHead(302, { location: '/page?2' }).end(),
  '/away': (_request, response) => response.writeHead(302, { location: `${other}/page` }).end(),
  '/locked': (_request, response) => {
    response.setHeader('content-security-policy', "default-src 'none'; sandbox allow-forms")
    response.setHeader('content-type', 'text/html')
    response.end('sent by a user')
  },
  '/script': (_request, response) =>
    response.writeHead(302, { location: 'javascript:alert(1)' }).end(),
}
const server = createServer((request, response) => {
  answers[request.url?.split('?')[0] ?? '']?.(request, response)
})
let site: string
/** The same server at another origin, so that it counts as another site. */
let other: string

beforeAll(async () => {
  await once(server.listen(0, 'localhost'), 'listening')
  const { port, address } = server.address() as AddressInfo
  site = `http://localhost:${port}`
  other = `http://${address.includes(':') ? '[::1]' : address}:${port}`
})
afterAll(() => server.close())

async function get(path: string, init: RequestInit = {}) {
  const address = await webPages.open(site + path, options)
  const reply = await fetch(address, { headers: asFrame, redirect: 'manual', ...init })
  return { address: new URL(address), reply, text: await reply.text() }
}

test('a site that forbids frames is shown in the frame of the app, and in no other', async () => {
  const { address, reply, text } = await get('/page')
  expect(text).toMatch(/^<!-- new --><!DOCTYPE html><script src="[^"]+"><\/script><p>页面$/)
  expect(reply.headers.get('x-frame-options')).toBe(null)
  expect(reply.headers.get('content-security-policy')).toBe(
    "frame-ancestors 'self' http://localhost:4300",
  )
  const [, script = ''] = /src="([^"]+)"/.exec(text) ?? []
  expect(await (await fetch(new URL(script, address))).text()).toMatch(/started\(\)$/)
})

test('the phone keeps the cookies of a site, and shows it none of its own', async () => {
  const { reply } = await get('/page')
  expect(reply.headers.get('set-cookie')).toBe(null)
  const { origin } = (await get('/cookies')).address
  const headers = { cookie: 'phone_4300=secret', referer: `${origin}/page`, origin }
  const sent = await get('/cookies', { headers: { ...headers, 'sec-fetch-site': 'same-origin' } })
  expect(JSON.parse(sent.text)).toEqual([
    'user=7',
    new URL(site).host,
    `${site}/page`,
    site,
    'same-origin',
  ])
})

test('the sandbox policy of a site is kept', async () => {
  const { reply } = await get('/locked')
  expect(reply.headers.get('content-security-policy')).toMatch(/, sandbox allow-forms$/)
})

test('redirects lead to where the phone serves the next page', async () => {
  const within = await get('/moved')
  expect(within.reply.headers.get('location')).toBe(`${within.address.origin}/page?2`)
  const away = new URL((await get('/away')).reply.headers.get('location') ?? '')
  expect(away.hostname).toBe(within.address.hostname)
  expect(away.port).not.toBe(within.address.port)
  expect(await (await fetch(away, { headers: asFrame })).text()).toContain('页面')
})

test('a script of a page is led on within its site; other sites it asks as in any browser', async () => {
  const headers = { 'sec-fetch-dest': 'empty', 'sec-fetch-site': 'same-origin' }
  const within = await get('/moved', { headers })
  expect(within.reply.headers.get('location')).toBe(`${within.address.origin}/page?2`)
  const { reply, text } = await get('/away', { headers })
  expect([reply.status, reply.headers.get('location'), text]).toEqual([302, `${other}/page`, ''])
})

test.each(['/breaks', '/missing', '/script'])(
  'for a page that fails the frame tells the app: %s',
  async (path) => {
    const { reply, text } = await get(path)
    expect(reply.status).toBe(502)
    expect(text).toContain('failed')
    expect(text).not.toContain('half')
  },
)

test.each([
  ['a part of the site', { 'sec-fetch-dest': 'image', 'sec-fetch-site': 'cross-site' }, 'GET'],
  ['a form', asFrame, 'POST'],
])('other pages of the browser cannot ask for %s', async (_, headers, method) => {
  expect((await get('/page', { headers, method })).reply.status).toBe(403)
})

test.each(['javascript:alert(1)', 'file:///etc/passwd', 'www.plumo.example', ''])(
  '%j is no address of a page',
  (url) => expect(webPages.open(url, options)).rejects.toMatchObject({ code: 'bad_address' }),
)
