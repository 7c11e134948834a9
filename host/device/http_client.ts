/**
 * The phone's HTTP client: time-outs, redirects, proxy, keep-alive and decompression of one
 * request.
 */

import { createReadStream } from 'node:fs'
import { stat, writeFile } from 'node:fs/promises'
import http, { type IncomingMessage, type RequestOptions } from 'node:http'
import https from 'node:https'
import type { Socket } from 'node:net'
import { Readable, type Transform } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { connect as connectSecurely, rootCertificates } from 'node:tls'
import { urlToHttpOptions } from 'node:url'
import { createBrotliDecompress, createGunzip, createInflate } from 'node:zlib'
import { filter } from 'rxjs'
import type { DeviceContext } from '#host/device/device_context.ts'
import { headerPairs } from '#host/device/header_pairs.ts'
import { ownNames } from '#host/device/page_guard.ts'
import { limitBody, readBody } from '#host/device/read_body.ts'
import { replaceFile } from '#host/device/replace_file.ts'
import {
  HttpFailure,
  type HttpFailureKind,
  type HttpProgress,
  type HttpReply,
  type HttpRequest,
} from '#platform/http.ts'
import { failureOf } from '#platform/media_failure.ts'
import { standInAddress } from '#platform/site_addresses.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

type Context = Pick<DeviceContext, 'settings' | 'roots' | 'connection'>
type Headers = readonly (readonly [name: string, value: string])[]
type Progress = Omit<HttpProgress, 'id'>
export type ReplyHead = Omit<HttpReply, 'body'>
/**
 * The body must be consumed before the returned promise settles, because the exchange then closes
 * whatever is still open.
 */
type ReadReply<Result> = (head: ReplyHead, body: AsyncIterable<Uint8Array>) => Promise<Result>

/**
 * `open` gives a new stream on each call, since a redirect or a stale connection can make the same
 * body go out again. `length` has to be exact: it becomes the `Content-Length`.
 */
interface Body {
  readonly length: number
  open(): Readable
}

/** Milliseconds between two progress events of a request; the last one is always sent. */
const progressInterval = 100

/** The time-out, in milliseconds, where the caller has set none. */
const idleTimeout = 60_000

// The keep-alive time: many servers close an idle connection after five seconds.
const connections = { keepAlive: true, timeout: 4_000 }
const agents = new Map([
  ['http:', new http.Agent(connections)],
  ['https:', new https.Agent(connections)],
])

/**
 * Idempotent methods, which are safe to retry when the server has just closed a reused connection.
 */
const idempotentMethods = ['GET', 'HEAD', 'PUT', 'DELETE', 'OPTIONS']

/**
 * Decoded data comes in pieces of up to 256 KiB instead of zlib's usual 16 KiB, so large bodies
 * pass in fewer steps.
 */
const portions = { chunkSize: 256 * 1024 }
/**
 * A body in an encoding that is not listed here reaches the reader as it was received.
 */
const decoders: Readonly<Record<string, () => Transform>> = {
  gzip: () => createGunzip(portions),
  deflate: () => createInflate(portions),
  br: () => createBrotliDecompress(portions),
}

/** Any reply resolves, whatever its status; everything else is an `HttpFailure`. */
export async function exchangeHttp(
  request: HttpRequest,
  context: Context,
  cancelled: AbortSignal,
  onProgress: (progress: Progress) => void,
): Promise<HttpReply> {
  let writing: Promise<void> | undefined
  try {
    return await streamHttp(request, context, cancelled, onProgress, async (head, body) => {
      const { saveAs, largestFile } = request
      // Only a 2xx reply may replace the file; an error page is returned in memory instead.
      if (!saveAs || head.status < 200 || head.status > 299) {
        return { ...head, body: await readBody(body) }
      }
      // The body is already decoded here, so the limit applies to the size of the file and not to
      // the bytes on the wire.
      const limited = limitBody(body, largestFile)
      writing = replaceFile(saveAs, context.roots, (part) => writeFile(part, limited))
      await writing
      return { ...head, body: new Uint8Array() }
    })
  } catch (error) {
    // A failed write closes the connection, which then fails too: the first cause counts.
    const reason = await writing?.catch((reason) => reason)
    // `hasLeft` is true because writing starts only after a reply has arrived. Any other failure
    // of the writing gives way to the error of the exchange.
    throw failureOf(reason) === MediaFailure.NO_ROOM ? asFailure(reason, true) : error
  }
}

/** The same with a streamed reply, which `read` consumes decoded. */
export async function streamHttp<Result>(
  request: HttpRequest,
  context: Context,
  cancelled: AbortSignal,
  onProgress: (progress: Progress) => void,
  read: ReadReply<Result>,
): Promise<Result> {
  const exchange = new Exchange(request, context, cancelled, onProgress)
  const offline = context.connection
    .pipe(filter((connection) => connection === 'none' && !staysOnPhone(request, context)))
    .subscribe(() => exchange.fail('socket', 'the phone has no network'))
  try {
    // Where `connection` reports `none` at once on subscribing, the exchange has failed by now and
    // must not open a connection.
    exchange.signal.throwIfAborted()
    return await exchange.run(read)
  } catch (error) {
    const { signal, hasLeft } = exchange
    // After an abort the caught error may say only that something was aborted; the reason tells
    // whether it was a time-out, the network or the caller.
    throw asFailure(signal.aborted ? signal.reason : error, hasLeft)
  } finally {
    offline.unsubscribe()
    exchange.end()
  }
}

/** Loopback and the phone's own servers are reachable offline, too. */
function staysOnPhone({ url }: HttpRequest, { settings }: Context): boolean {
  // An address that cannot be parsed must not throw inside the subscription; `run` parses it again
  // and fails properly.
  if (!URL.canParse(url)) return false
  const { hostname, port } = new URL(url)
  // A server that stands in for the product's sites counts as one on the Internet, wherever it
  // runs.
  const standsIn = Object.values(settings.siteAddresses).some((site) => new URL(site).port === port)
  return ownNames.includes(hostname) && !standsIn
}

/** A reused keep-alive connection has broken before it brought a reply. */
class StaleConnectionError extends Error {}

type Message = [url: URL, method: string, headers: Headers, body: Body | null]

/**
 * Lives for one request with its redirects and its retry. `signal` joins the caller's cancellation
 * with `failing` and is passed to the requests and pipelines, so one abort stops them. A single
 * timer, `silence`, watches the current phase: connecting, sending or waiting for the server.
 */
class Exchange {
  /** Aborts when the exchange is cancelled or fails. */
  readonly signal: AbortSignal
  /** Whether a connection has taken the request, or its beginning. */
  hasLeft = false
  private readonly failing = new AbortController()
  private silence: NodeJS.Timeout | undefined
  /**
   * Minus infinity lets the first report through, whatever the clock says.
   */
  private lastReport = Number.NEGATIVE_INFINITY

  constructor(
    private readonly request: HttpRequest,
    private readonly context: Context,
    cancelled: AbortSignal,
    private readonly onProgress: (progress: Progress) => void,
  ) {
    this.signal = AbortSignal.any([cancelled, this.failing.signal])
  }

  fail(kind: HttpFailureKind, message: string): void {
    // The first abort fixes the reason; later ones, such as the one in `end`, do not change it.
    this.failing.abort(new HttpFailure(kind, message))
  }

  async run<Result>(read: ReadReply<Result>): Promise<Result> {
    let url = new URL(this.request.url)
    let method = this.request.method.toUpperCase()
    let headers: Headers = this.request.headers ?? []
    let body = await this.body()
    // With `maxRedirects` of 1 the first reply may lead on, and the second is returned even if it
    // is a redirect. The default of 0 follows none.
    for (let redirects = this.request.maxRedirects ?? 0; ; redirects--) {
      const response = await this.send(url, method, headers, body)
      const target = redirects > 0 ? redirectTarget(response, url) : null
      if (!target) return this.receive(response, url, method, read)
      // Draining the unwanted body frees the connection for the next request.
      response.resume()
      // Credentials belong to the site they were meant for, and a `Host` from the caller would be
      // wrong for the new one. Another port or scheme counts as another origin, too.
      if (target.origin !== url.origin)
        headers = without(headers, ['authorization', 'cookie', 'host'])
      // The headers that describe the body have to go with it.
      if (becomesGet(response, method)) {
        method = 'GET'
        body = null
        headers = without(headers, ['content-type', 'content-encoding'])
      }
      url = target
    }
  }

  /** Closes what is still open, such as a reply that is not read to its end. */
  end(): void {
    this.failing.abort()
    clearTimeout(this.silence)
  }

  /**
   * Each call replaces the running timer, so repeating it on progress restarts the wait. Because
   * of `||`, a limit of 0 means the default as well. The timer does not keep the process alive.
   */
  private limit(kind: 'connectTimeout' | 'sendTimeout' | 'receiveTimeout'): void {
    clearTimeout(this.silence)
    const limit = this.request[kind] || idleTimeout
    this.silence = setTimeout(() => {
      this.fail(kind, `no progress for ${limit} ms`)
    }, limit).unref()
  }

  private report(progress: Progress): void {
    const now = performance.now()
    // For example, reports at 0, 40 and 120 ms send the first and the third. The report in which
    // `done` reaches `total` skips the interval.
    if (progress.done !== progress.total && now - this.lastReport < progressInterval) return
    this.lastReport = now
    this.onProgress(progress)
  }

  private async body(): Promise<Body | null> {
    const { body, bodyFile } = this.request
    if (bodyFile) {
      const path = this.context.roots.resolve(bodyFile)
      // The size is needed before the headers go out. A missing file fails here, before any
      // connection, so `hasLeft` stays false.
      const { size } = await stat(path)
      return { length: size, open: () => createReadStream(path) }
    }
    // In slices, so that progress can be reported and the time-out renewed while a large body is
    // being sent.
    return body ? { length: body.length, open: () => Readable.from(slices(body)) } : null
  }

  /** Resolves with the status line and headers of the reply. */
  private async send(...request: Message): Promise<IncomingMessage> {
    const [, method] = request
    try {
      // Other methods get a new connection at once: if a reused one broke, nobody could tell
      // whether a POST had been carried out.
      return await this.sendOnce(idempotentMethods.includes(method), ...request)
    } catch (error) {
      if (!(error instanceof StaleConnectionError)) throw error
      // The second attempt never reuses a connection, so it cannot end in a
      // `StaleConnectionError`, and there are at most two attempts.
      return this.sendOnce(false, ...request)
    }
  }

  private async sendOnce(
    mayReuse: boolean,
    ...[url, method, headers, body]: Message
  ): Promise<IncomingMessage> {
    const { signal } = this
    // `address` is where the connection goes; `url` still provides the `Host` header, so a server
    // standing in sees the name of the real site.
    const address = standInAddress(url, this.context.settings.siteAddresses) ?? url
    const isSecure = address.protocol === 'https:'
    // The limit starts before the route is sought, so it covers the way through a proxy tunnel as
    // well.
    this.limit('connectTimeout')
    const route = await routeTo(address, this.request, signal, mayReuse)
    return new Promise((resolve, refuse) => {
      const reject = (error: unknown) => {
        // A cancelled or timed-out request must not look stale, or it would be sent again. Calls
        // after the promise has settled, such as from `close` after a reply, have no effect.
        const wasUsed = outgoing.reusedSocket && !signal.aborted
        refuse(wasUsed ? new StaleConnectionError('it broke', { cause: error }) : error)
      }
      // The flat list of names and values keeps the case, order and duplicates of the headers,
      // which an object would not.
      const outgoing = (isSecure ? https : http).request({
        ...route,
        method,
        headers: wireHeaders(url, method, headers, body).flat(),
        signal,
      })
      outgoing.on('error', reject)
      outgoing.on('response', resolve)
      // Neither event comes where the server switches protocols (an upgrade).
      outgoing.on('close', () => reject(new HttpFailure('socket', 'there was no reply')))
      outgoing.on('finish', () => this.limit('receiveTimeout'))
      const leave = () => {
        this.hasLeft = true
        this.limit('sendTimeout')
      }
      // A reused socket is connected already and brings no further event. A new one counts from
      // `connect`, or for HTTPS from the end of the handshake.
      outgoing.on('socket', (socket) => {
        if (outgoing.reusedSocket) leave()
        else socket.once(isSecure ? 'secureConnect' : 'connect', leave)
      })
      // The pipeline ends the request itself, and errors from reading the body reach `reject`.
      if (body) pipeline(body.open(), this.countSent(body.length), outgoing).catch(reject)
      else outgoing.end()
    })
  }

  private countSent(total: number) {
    const count = (done: number) => {
      this.report({ direction: 'send', done, total })
      // The caller's time-out is for the whole body, the default one for each chunk.
      if (!this.request.sendTimeout) this.limit('sendTimeout')
    }
    return async function* (chunks: AsyncIterable<Uint8Array>) {
      let done = 0
      for await (const chunk of chunks) {
        // The code after `yield` runs when the next stage asks for more, so a chunk counts only
        // once it has been taken.
        yield chunk
        done += chunk.length
        count(done)
      }
    }
  }

  private async receive<Result>(
    response: IncomingMessage,
    url: URL,
    method: string,
    read: ReadReply<Result>,
  ): Promise<Result> {
    const { remoteAddress = '', remotePort = 0, localPort = 0 } = response.socket
    const status = response.statusCode ?? 0
    const head: ReplyHead = {
      status,
      statusText: response.statusMessage ?? '',
      headers: headerPairs(response.rawHeaders),
      url: url.href,
      connection: { remoteAddress, remotePort, localPort },
    }
    // A missing length becomes a total of -1, which `done` never reaches.
    const { 'content-length': length = -1, 'content-encoding': encoding = '' } = response.headers
    // A decompressor fails on an empty body.
    const isEmpty = method === 'HEAD' || [204, 304].includes(status) || length === '0'
    const decoder = isEmpty ? undefined : decoders[encoding.toLowerCase()]
    // Counting comes before decoding, so `done` and `Content-Length` both measure bytes on the
    // wire.
    const received = this.countReceived(Number(length))
    const readAll = (body: AsyncIterable<Uint8Array>) => read(head, body)
    const options = { signal: this.signal }
    // The pipeline resolves with what `readAll` returns, and the signal can break it off at any
    // stage.
    return decoder
      ? pipeline(response, received, decoder(), readAll, options)
      : pipeline(response, received, readAll, options)
  }

  private countReceived(total: number) {
    const count = (done: number) => {
      // Back pressure: the time that the reader takes does not count as silence of the server.
      clearTimeout(this.silence)
      this.report({ direction: 'receive', done, total })
    }
    const awaitMore = () => this.limit('receiveTimeout')
    return async function* (chunks: AsyncIterable<Uint8Array>) {
      let done = 0
      for await (const chunk of chunks) {
        done += chunk.length
        count(done)
        // The generator rests here while the reader is busy; the wait for the server starts again
        // only when the reader asks for more.
        yield chunk
        awaitMore()
      }
    }
  }
}

/** Directly to the address, or through the request's proxy. */
async function routeTo(
  address: URL,
  { proxy, proxyCertificate }: HttpRequest,
  signal: AbortSignal,
  mayReuse: boolean,
): Promise<RequestOptions> {
  const shared = agents.get(address.protocol)
  if (!shared) throw new TypeError(`${address.protocol} is not HTTP`)
  // With `false`, Node opens a separate connection for this request instead of taking one from the
  // pool.
  const agent = mayReuse && shared
  if (!proxy) return { ...urlToHttpOptions(address), agent }

  const { hostname: host, port } = new URL(`http://${proxy}`)
  // A proxy finds the target in the request line, so the path is the whole address.
  if (address.protocol === 'http:') return { host, port, path: address.href, agent }

  const site = `${address.hostname}:${address.port || 443}`
  const socket = await new Promise<Socket>((resolve, reject) => {
    http
      .request({ host, port, method: 'CONNECT', path: site, headers: { host: site }, signal })
      .on('connect', (response, tunnel: Socket) => {
        if (response.statusCode === 200) return resolve(tunnel)
        // After `connect` the socket belongs to this code, and nothing else would close it.
        tunnel.destroy()
        return reject(new Error(`the proxy refuses the way to ${site}`))
      })
      .on('error', reject)
      .end()
  })
  // `ca` replaces the built-in list, so the usual roots are added to keep public sites working.
  const trust = proxyCertificate ? { ca: [...rootCertificates, proxyCertificate] } : {}
  return {
    ...urlToHttpOptions(address),
    // The TLS session runs inside the tunnel and is checked against the name of the site, not that
    // of the proxy.
    createConnection: () => connectSecurely({ socket, servername: address.hostname, ...trust }),
  }
}

/** The caller's headers; `Content-Length` and `Transfer-Encoding` are decided here alone. */
function wireHeaders(url: URL, method: string, headers: Headers, body: Body | null): Headers {
  const has = (wanted: string) => headers.some(([name]) => name.toLowerCase() === wanted)
  const added: [string, string][] = []
  if (!has('host')) added.push(['Host', url.host])
  if (!has('accept-encoding')) added.push(['Accept-Encoding', 'gzip'])
  // A POST without a body states a length of 0, whereas a GET without one sends no length at all.
  if (body || ['POST', 'PUT', 'PATCH'].includes(method)) {
    added.push(['Content-Length', String(body?.length ?? 0)])
  }
  return [...added, ...without(headers, ['content-length', 'transfer-encoding'])]
}

function without(headers: Headers, names: readonly string[]): Headers {
  return headers.filter(([name]) => !names.includes(name.toLowerCase()))
}

function redirectTarget({ statusCode = 0, headers }: IncomingMessage, url: URL): URL | null {
  const leadsOn = [301, 302, 303, 307, 308].includes(statusCode) && headers.location
  return leadsOn ? new URL(leadsOn, url) : null
}

function becomesGet({ statusCode = 0 }: IncomingMessage, method: string): boolean {
  // A 303 turns everything but HEAD into GET; 301 and 302 do so for POST alone; 307 and 308 keep
  // the method. Other codes have been sorted out by `redirectTarget`.
  return statusCode === 303 ? method !== 'HEAD' : statusCode <= 302 && method === 'POST'
}

function* slices(bytes: Uint8Array): Generator<Uint8Array> {
  const size = 64 * 1024
  // The slices are views, not copies: 150 KiB give 64, 64 and 22.
  for (let start = 0; start < bytes.length; start += size) yield bytes.subarray(start, start + size)
}

/** The failure of a connection that is refused, times out or breaks. */
const socketErrors = new Set([
  'EADDRNOTAVAIL',
  'EAI_AGAIN',
  'ECONNABORTED',
  'ECONNREFUSED',
  'ECONNRESET',
  'EHOSTDOWN',
  'EHOSTUNREACH',
  'ENETDOWN',
  'ENETUNREACH',
  'ENOTFOUND',
  'EPIPE',
  'ERR_STREAM_PREMATURE_CLOSE',
  'ETIMEDOUT',
])

function asFailure(error: unknown, hasLeft: boolean): HttpFailure {
  // The failure is built anew because its creator did not know whether the request had left.
  if (error instanceof HttpFailure) return new HttpFailure(error.kind, error.message, hasLeft)
  const { name, code = '', message } = error as NodeJS.ErrnoException
  if (name === 'AbortError')
    return new HttpFailure('cancelled', 'the request was cancelled', hasLeft)
  const isFull = failureOf(error) === MediaFailure.NO_ROOM
  const kind = isFull ? 'noRoom' : socketErrors.has(code) ? 'socket' : 'other'
  // Some errors carry a code but an empty message, so the code takes its place.
  return new HttpFailure(kind, message || code, hasLeft)
}
