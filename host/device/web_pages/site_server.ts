/**
 * Serves one site of the web to a frame of the app: passes the requests on, and changes the replies
 * so that the site works at this address.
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
  /** Of all sites; the browser would share its own among the ports of this machine. */
  readonly cookies: CookieJar
  /** Runs first in every document. */
  readonly script: string
  readonly appOrigin: string
  /** Where the phone serves an address of the web. */
  addressOf(url: string): Promise<string>
}

/** The phone's own addresses within each site. */
const scriptPath = '/.phone/start.js'
export const openPath = '/.phone/open'

/** Milliseconds without any sign of the server after which a page has failed. */
const longestSilence = 15_000

/** Fulfils with the origin at which the site is served, for as long as the app's page is there. */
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
      connectTimeout: longestSilence,
      receiveTimeout: longestSilence,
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
      // No other page may show the site with the user's cookies.
      const policies = [`frame-ancestors 'self' ${appOrigin}`, ...sandboxesOf(head)]
      response.setHeader('content-security-policy', policies)
      response.setHeader('cache-control', 'no-store') // the port may be another site's tomorrow
      if (location) response.setHeader('location', location)
      await pipeline(shown, response)
    })
  }

  /** Where the reply leads on to; null for one that does not. */
  async function locationFor(head: ReplyHead, isPage: boolean): Promise<string | null> {
    const [location] = valuesOf(head, 'location')
    if (location === undefined || head.status < 300 || head.status > 399) return null
    const target = new URL(location, head.url)
    // Only pages are led to where the phone serves other sites. For all else the browser asks the
    // other site itself, by its rules: served at this origin, the page could read the reply.
    return isPage || target.origin === webOrigin ? addressOf(target.href) : target.href
  }

  /** What the frame is given for the page that has come. Fails where it would show nothing. */
  async function readPage(head: ReplyHead, content: AsyncIterable<Uint8Array>) {
    const [disposition = ''] = valuesOf(head, 'content-disposition')
    if (/^attachment/i.test(disposition)) throw new Error('the page is a download')
    const [type = ''] = valuesOf(head, 'content-type')
    const isDocument = /^(text\/html|application\/xhtml)/i.test(type)
    if (!isDocument && head.status === 200) return content
    // A server's word to programs is nothing for users.
    if (!isDocument) throw new Error(`the page is missing: ${head.status}`)
    // Read to its end first, so that nobody is shown half a page.
    const document = await readBody(content)
    if (document.length === 0) throw new Error('the page is empty')
    return withScript(document)
  }

  async function requestHeaders(request: IncomingMessage, url: string) {
    const headers = headerPairs(request.rawHeaders)
      .filter(([name]) => !/^(host|cookie|connection|accept-encoding)$/i.test(name))
      .filter(([name, value]) => !/^referer$/i.test(name) || value.startsWith(ownOrigin))
      .map(([name, value]): [string, string] => [name, value.replace(ownOrigin, webOrigin)])
      // To the browser all ports of this machine are one site.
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

/** Whether a browser asks for what it will show, not for a part of that. */
function isNavigation({ headers }: IncomingMessage): boolean {
  const kind = headers['sec-fetch-dest']
  if (typeof kind !== 'string') return headers.accept?.includes('text/html') ?? false
  return ['document', 'frame', 'iframe'].includes(kind)
}

/** Whether the request comes from the site itself, or opens it. Any page could try this port. */
function isOfFrame(request: IncomingMessage): boolean {
  const from = request.headers['sec-fetch-site']
  if (from === 'cross-site') return isNavigation(request) && request.method === 'GET'
  return from !== 'same-site' || isNavigation(request)
}

/** Those that no longer hold: on the connection, on what the site allows elsewhere, on caching. */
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

/** A site locks up files that may do harm, such as those that its users have sent. */
const sandboxesOf = (head: ReplyHead) =>
  valuesOf(head, 'content-security-policy')
    .flatMap((policies) => policies.split(/[;,]/))
    .map((directive) => directive.trim())
    .filter((directive) => /^sandbox\b/i.test(directive))

const scriptTag = `<script src="${scriptPath}"></script>`

/** Behind the document's type, without which browsers draw pages by older rules. */
function* withScript(document: Uint8Array): Generator<Uint8Array> {
  const start = Buffer.from(document.subarray(0, 1024)).toString('latin1')
  const [type = ''] =
    /^(?:\xEF\xBB\xBF)?(?:\s*(?:<!--(?:(?!-->)[\s\S])*-->\s*)*<!doctype[^>]*>)?/i.exec(start) ?? []
  yield document.subarray(0, type.length)
  yield Buffer.from(scriptTag)
  yield document.subarray(type.length)
}
