/** Sends the app's requests and downloads, and tells in one form how each has ended. */

import {
  type AppCookies,
  type AppCookieValues,
  CookieInterceptor,
} from '#packages/plumo_network/cookie_interceptor.ts'
import { failureText } from '#packages/plumo_network/failure_text.ts'
import {
  type DownloadCallBack,
  type NetworkRequest,
  NetworkResponse,
  notLoggedInResult,
} from '#packages/plumo_network/http_model.ts'
import {
  type HttpCall,
  type HttpInterceptor,
  NetworkFailure,
  type NetworkReply,
} from '#packages/plumo_network/interceptor.ts'
import { LogPoolManager } from '#packages/plumo_network/log_pool_manager.ts'
import {
  type NetworkLogger,
  networkStatistics,
} from '#packages/plumo_network/network_statistics.ts'
import { QCacheManager } from '#packages/plumo_network/q_cache_manager.ts'
import { retryInterceptor } from '#packages/plumo_network/retry_interceptor.ts'
import { asFailure, sendCall } from '#packages/plumo_network/send_call.ts'
import { currentConnection } from '#platform/connectivity.ts'
import { writeJson } from '#toolkit/json_text.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export interface HttpManagerOptions extends AppCookies {
  /** Takes the statistics. */
  readonly logger: NetworkLogger
  /** Scheme and host for a request. */
  readonly hostCallback: (request: NetworkRequest) => string
  /**
   * Called when the server did not accept the login cookies. Resolves with true if they have been
   * replaced or deleted: the request is then sent again, once.
   */
  readonly renewLogin?: (refused: AppCookieValues) => Promise<boolean>
  /** Resolves when requests may leave the phone. */
  readonly permission?: () => Promise<void>
  /** Sent with every request. */
  readonly headers: Readonly<Record<string, string>>
  /** The app's own interceptors; they run last, and not for what the cache answers. */
  readonly interceptors: readonly HttpInterceptor[]
}

export class HttpManager {
  static readonly instance = new HttpManager()

  readonly cache = new QCacheManager()
  private options: HttpManagerOptions | null = null
  private steps: readonly HttpInterceptor[] = []
  private readonly running = new Map<NetworkRequest, AbortController>()
  private readonly downloads = new Set<string>()

  /** Called once, before the first request. */
  init(options: HttpManagerOptions): void {
    this.options = options
    this.cache.followNetwork()
    this.steps = [
      new CookieInterceptor(options),
      retryInterceptor({
        send: (call) => this.send(call),
        hasCopy: (call) => this.cache.hasCopy(call),
      }),
      networkStatistics(options.logger),
      LogPoolManager.instance,
      this.cache,
      ...options.interceptors,
    ]
  }

  /**
   * Never fails: whatever goes wrong is in the response. The same request object sent again ends
   * the call that still runs for it.
   */
  async request(
    request: NetworkRequest,
    {
      cacheResponseCallBack,
      isReadable = () => true,
    }: {
      /**
       * Called with the stored copy of an earlier reply, if there is one, before the request
       * resolves.
       */
      readonly cacheResponseCallBack?: (response: NetworkResponse) => void
      /**
       * Whether the new reply can be used. A reply that cannot is returned, but not stored as a
       * copy.
       */
      readonly isReadable?: (response: NetworkResponse) => boolean
    } = {},
  ): Promise<NetworkResponse> {
    this.cancelRequest(request)
    const abort = new AbortController()
    this.running.set(request, abort)
    try {
      const call = this.callFor(request, abort.signal)
      const copyShown = cacheResponseCallBack && this.showCopy(call, cacheResponseCallBack)
      const reply = await this.sendLoggedIn(call).catch(asFailure)
      await copyShown
      if (reply instanceof NetworkFailure) return failureResponse(reply)
      const response = responseTo(reply)
      if (isReadable(response)) this.cache.keep(reply, call)
      return response
    } finally {
      if (this.running.get(request) === abort) this.running.delete(request)
    }
  }

  /** Whether there was a call to end; it ends with a failure. */
  cancelRequest(request: NetworkRequest | null): boolean {
    const abort = request && this.running.get(request)
    if (!abort) return false
    abort.abort()
    this.running.delete(request)
    return true
  }

  /**
   * Resolves with whether the whole file has arrived; a failure leaves no file. Without a network
   * it fails at once, but it waits for one that is lost on the way. A URL that is being downloaded
   * already is ignored, and no callback is called.
   */
  async download(url: string, savePath: string, callBack: DownloadCallBack = {}): Promise<boolean> {
    if (this.downloads.has(url)) return false
    this.downloads.add(url)
    const failure = await this.fetchFile({
      request: null,
      url,
      query: new Map(),
      headers: new Headers(),
      body: null,
      saveAs: savePath,
      largestFile: callBack.largestFile,
      onProgress: (percent) => callBack.onDownloadProgressUpdate?.(url, percent),
      signal: new AbortController().signal,
    }).finally(() => this.downloads.delete(url))
    if (failure) callBack.onDownloadFailure?.(0, failureText(failure), url, failure.kind)
    else callBack.onDownloadSuccess?.(savePath, url)
    return !failure
  }

  private async fetchFile(call: HttpCall): Promise<NetworkFailure | null> {
    try {
      if ((await currentConnection()) === 'none') {
        return new NetworkFailure('socket', 'the phone has no network')
      }
      await this.send(call)
      return null
    } catch (error) {
      return asFailure(error)
    }
  }

  private async sendLoggedIn(call: HttpCall): Promise<NetworkReply> {
    const cookies = { ...this.options?.cookieCallback(), ...call.request?.fields?.cookies }
    const reply = await this.send(call)
    const isRefused = reply.status === 401 || reply.map.result === notLoggedInResult
    // Other hosts, such as the one that renews the login, refuse for reasons of their own.
    if (!isRefused || call.request?.customHost) return reply
    return (await this.options?.renewLogin?.(cookies)) ? this.send(call) : reply
  }

  private async send(call: HttpCall): Promise<NetworkReply> {
    await this.options?.permission?.()
    return sendCall(call, this.steps)
  }

  private callFor(request: NetworkRequest, signal: AbortSignal): HttpCall {
    if (!this.options) throw new Error('the network is used before HttpManager.init()')
    const { hostCallback, headers } = this.options
    const { path, fields } = request
    return {
      request,
      url: `${hostCallback(request)}${path.startsWith('/') ? '' : '/'}${path}`,
      query: new Map(),
      headers: new Headers({ ...headers, 'content-type': 'application/json' }),
      body: writeJson(fields?.body ?? {}),
      saveAs: null,
      signal,
    }
  }

  /** A copy that cannot be shown does not fail the request. */
  private async showCopy(
    call: HttpCall,
    callBack: (response: NetworkResponse) => void,
  ): Promise<void> {
    const showing = this.cache.storedReply(call).then((copy) => {
      if (copy) callBack(responseTo(copy))
    })
    unawaited(showing, 'showing the copy of a reply')
    await showing.catch(() => {})
  }
}

function responseTo({ status, statusText, map, standsInFor }: NetworkReply): NetworkResponse {
  return new NetworkResponse({
    code: status,
    message: String(map.msg ?? map.error_msg ?? statusText),
    map,
    resultCode: typeof map.result === 'number' ? map.result : 0,
    isError: false,
    data: map.data ?? null,
    standsInFor: standsInFor ? failureResponse(standsInFor) : null,
  })
}

function failureResponse(failure: NetworkFailure): NetworkResponse {
  const { reply } = failure
  return new NetworkResponse({
    code: -1,
    message: reply ? reply.statusText : failureText(failure),
    map: null,
    resultCode: reply?.status ?? -1,
    isError: true,
    data: null,
    // A gateway answers with no result, and cannot tell what the server behind it has done.
    isReplyLost: failure.hasLeft && reply?.map.result === undefined,
  })
}
