/**
 * A reverse proxy for one website that the app shows in an iframe: forwards the requests, and
 * rewrites redirects, cookies and headers so that the site works at this origin.
 */

import { once } from 'node:events'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { pipeline } from 'node:stream/promises'
import type { CookieJar } from 'tough-cookie'
import type { DeviceContext } from '#host/device/device_context.ts'
import { headerPairs } from '#host/device/header_pairs.ts'
import { type ReplyHead, streamHttp } from '#host/device/http_client.ts'
import { readBody } from '#host/device/read_body.ts'

export interface SiteOptions {
  readonly context: DeviceContext
  /**
   * The cookie jar of all sites; the browser would share its cookies among the ports of this
   * machine.
   */
  readonly cookies: CookieJar
  /** The user script that runs first in every document. */
  readonly script: string
  readonly appOrigin: string
  /** The URL at which a reverse proxy serves this address of the web. */
  addressOf(url: string): Promise<string>
}

/** The phone's own paths within each site. */
const scriptPath = '/.phone/start.js'
export const openPath = '/.phone/open'

/** Milliseconds without any byte from the server after which a page has failed. */
const idleTimeout = 15_000

/**
 * Resolves with the origin of the proxy, which listens for as long as the app's page is connected.
 */
export async function startSite(webOrigin: string, options: SiteOptions): Promise<string> {
  const { context, cookies, script, appOrigin, addressOf } = options
  const server = createServer((request, response) => {
    answer(request, response).catch((error) => {
      if (response.headersSent) response.destroy()
      else if (isNavigation(request)) sendFailure(response)
      else response.writeHead(502, { 'content-type': 'text/plain' }).end(String(error))
    })
  })
  context.pageGone.addEventListener('abort', () => {
    server.close()
    server.closeAllConnections()
    context.ownPorts.delete(port)
  })
  await once(server.listen(0, '127.0.0.1'), 'listening')
  const { port } = server.address() as AddressInfo
  const ownOrigin = `http://127.0.0.1:${port}`
  context.ownPorts.add(port)

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const { url: path = '/', headers } = request
    if (`http://${headers.host}` !== ownOrigin || !path.startsWith('/') || !isOfFrame(request)) {
      response.writeHead(403).end()
    } else if (path === scriptPath) {
      response.writeHead(200, { 'content-type': 'text/javascript; charset=utf-8' }).end(script)
    } else if (path.startsWith(`${openPath}?`)) {
      const wanted = new URL(path, ownOrigin).searchParams.get('url') ?? ''
      response.writeHead(302, { location: await addressOf(wanted) }).end()
    } else await passOn(request, response, webOrigin + path)
  }

  async function passOn(request: IncomingMessage, response: ServerResponse, url: string) {
    const isPage = isNavigation(request)
    const left = new AbortController()
    response.once('close', () => {
      if (!response.writableFinished) left.abort()
    })
    const body = await readBody(request)
    const outgoing = {
      url,
      method: request.method ?? 'GET',
      headers: await requestHeaders(request, url),
      body: body.length > 0 ? body : null,
      connectTimeout: idleTimeout,
      receiveTimeout: idleTimeout,
    }
    const signal = AbortSignal.any([left.signal, context.pageGone])
    const ignoreProgress = () => {}
    await streamHttp(outgoing, context, signal, ignoreProgress, async (head, content) => {
      for (const value of valuesOf(head, 'set-cookie')) {
        await cookies.setCookie(value, head.url, { ignoreError: true })
      }
      const location = await locationFor(head, isPage)
      const shown = isPage && !location ? await readPage(head, content) : content
      response.statusCode = head.status
      for (const [name, value] of replyHeaders(head)) response.appendHeader(name, value)
      // Against cross-site requests: no other page may show the site with the user's cookies.
      const policies = [`frame-ancestors 'self' ${appOrigin}`, ...sandboxesOf(head)]
      response.setHeader('content-security-policy', policies)
      response.setHeader('cache-control', 'no-store') // the port may be another site's tomorrow
      if (location) response.setHeader('location', location)
      await pipeline(shown, response)
    })
  }

  /** The target of a redirect; null for other replies. */
  async function locationFor(head: ReplyHead, isPage: boolean): Promise<string | null> {
    const [location] = valuesOf(head, 'location')
    if (location === undefined || head.status < 300 || head.status > 399) return null
    const target = new URL(location, head.url)
    // Only navigations are redirected to another site's proxy. Subresources the browser requests
    // itself under CORS: proxied at this origin, the page could read the reply.
    return isPage || target.origin === webOrigin ? addressOf(target.href) : target.href
  }

  /** Rewrites the reply to a navigation. Fails where the frame would show nothing. */
  async function readPage(head: ReplyHead, content: AsyncIterable<Uint8Array>) {
    const [disposition = ''] = valuesOf(head, 'content-disposition')
    if (/^attachment/i.test(disposition)) throw new Error('the page is a download')
    const [type = ''] = valuesOf(head, 'content-type')
    const isDocument = /^(text\/html|application\/xhtml)/i.test(type)
    if (!isDocument && head.status === 200) return content
    // An error reply in JSON is nothing for users.
    if (!isDocument) throw new Error(`the page is missing: ${head.status}`)
    // Buffered to its end first, so that nobody is shown half a page.
    const document = await readBody(content)
    if (document.length === 0) throw new Error('the page is empty')
    return withScript(document)
  }

  async function requestHeaders(request: IncomingMessage, url: string) {
    const headers = headerPairs(request.rawHeaders)
      .filter(([name]) => !/^(host|cookie|connection|accept-encoding)$/i.test(name))
      .filter(([name, value]) => !/^referer$/i.test(name) || value.startsWith(ownOrigin))
      .map(([name, value]): [string, string] => [name, value.replace(ownOrigin, webOrigin)])
      // Cookies ignore the port: to the browser all proxies are one site.
      .map(([name, value]) => [name, value === 'same-site' ? 'cross-site' : value] as const)
    const cookie = await cookies.getCookieString(url)
    if (cookie) headers.push(['Cookie', cookie])
    return [...headers, ['Accept-Encoding', 'gzip, deflate, br'] as const]
  }

  function sendFailure(response: ServerResponse): void {
    const report = `parent.postMessage({ failed: true }, ${JSON.stringify(appOrigin)})`
    response.writeHead(502, { 'content-type': 'text/html' })
    response.end(`${scriptTag}<script>${report}</script>`)
  }

  return ownOrigin
}

/** Whether the browser navigates to a document, and does not load a subresource. */
function isNavigation({ headers }: IncomingMessage): boolean {
  const kind = headers['sec-fetch-dest']
  if (typeof kind !== 'string') return headers.accept?.includes('text/html') ?? false
  return ['document', 'frame', 'iframe'].includes(kind)
}

/**
 * Whether the request is same-origin, or a navigation into the frame. Any page could try this port.
 */
function isOfFrame(request: IncomingMessage): boolean {
  const from = request.headers['sec-fetch-site']
  if (from === 'cross-site') return isNavigation(request) && request.method === 'GET'
  return from !== 'same-site' || isNavigation(request)
}

/** Headers that no longer hold behind the proxy: hop-by-hop, security policies, caching. */
const droppedHeaders = new Set([
  'alt-svc',
  'cache-control',
  'connection',
  'content-encoding',
  'content-security-policy',
  'content-security-policy-report-only',
  'cross-origin-embedder-policy',
  'cross-origin-opener-policy',
  'cross-origin-resource-policy',
  'etag',
  'expires',
  'keep-alive',
  'last-modified',
  'location',
  'set-cookie',
  'strict-transport-security',
  'transfer-encoding',
  'x-frame-options',
])

function replyHeaders(head: ReplyHead) {
  const isLengthKnown =
    valuesOf(head, 'content-encoding').length === 0 && valuesOf(head, 'content-range').length > 0
  return head.headers.filter(([name]) => {
    const key = name.toLowerCase()
    return key === 'content-length' ? isLengthKnown : !droppedHeaders.has(key)
  })
}

const valuesOf = ({ headers }: ReplyHead, wanted: string) =>
  headers.filter(([name]) => name.toLowerCase() === wanted).map(([, value]) => value)

/** The site's own `sandbox` policies, which protect it from files that its users have uploaded. */
const sandboxesOf = (head: ReplyHead) =>
  valuesOf(head, 'content-security-policy')
    .flatMap((policies) => policies.split(/[;,]/))
    .map((directive) => directive.trim())
    .filter((directive) => /^sandbox\b/i.test(directive))

const scriptTag = `<script src="${scriptPath}"></script>`

/** After the doctype, without which browsers render in quirks mode. */
function* withScript(document: Uint8Array): Generator<Uint8Array> {
  const start = Buffer.from(document.subarray(0, 1024)).toString('latin1')
  const [type = ''] =
    /^(?:\xEF\xBB\xBF)?(?:\s*(?:<!--(?:(?!-->)[\s\S])*-->\s*)*<!doctype[^>]*>)?/i.exec(start) ?? []
  yield document.subarray(0, type.length)
  yield Buffer.from(scriptTag)
  yield document.subarray(type.length)
}
