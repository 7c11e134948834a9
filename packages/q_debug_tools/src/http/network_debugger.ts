/** Intercepts all requests of the app: captures them, and sends them through a proxy. */

import { fetchPicturesWithPhone } from '#packages/plumo_image/index.ts'
import { sendHooked } from '#packages/q_debug_tools/src/http/httphook/http_hook.ts'
import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { HttpHookLocalService } from '#packages/q_debug_tools/src/http/httphook/http_hook_local_service.ts'
import { directories, files } from '#platform/files.ts'
import { type HttpClient, HttpFailure, type HttpRequest, wrapHttpClient } from '#platform/http.ts'
import { type PreferenceValue, preferenceChanges, preferences } from '#platform/preferences.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** The address as it was typed; null if it was never set. */
interface ProxyAddress {
  readonly ip: string | null
  readonly port: string | null
}

const keys = { enable: 'KEY_PROXY_ENABLE', ip: 'KEY_PROXY_IP', port: 'KEY_PROXY_PORT' }
/** The proxy's certificate, which testers must put here for HTTPS. */
const certificateFile = `${directories.support}/proxy-ca.pem`

export class NetworkDebugger {
  static readonly instance = new NetworkDebugger()

  readonly enableProxy = new Notifier(false)
  readonly proxyAddress = new Notifier<ProxyAddress>({ ip: null, port: null })
  /** Whether the last request could not connect to the proxy. The app has no network then. */
  readonly isProxyGone = new Notifier(false)

  /** Called once, at the start. If the stored settings cannot be read, the defaults are used. */
  async init(): Promise<void> {
    const { enableHook } = HttpHookController.instance
    wrapHttpClient((client) => this.clientOver(client))
    fetchPicturesWithPhone(() => enableHook.value || this.enableProxy.value)
    // Testers can also change the settings in their browser.
    preferenceChanges.subscribe(({ key, value }) => this.take(key, value))

    const stored = await preferences.readAll()
    for (const [key, value] of Object.entries(stored)) this.take(key, value)
  }

  setEnableProxy(enable: boolean): Promise<void> {
    return preferences.write(keys.enable, enable)
  }

  setProxyIp(ip: string): Promise<void> {
    return preferences.write(keys.ip, ip)
  }

  setProxyPort(port: string): Promise<void> {
    return preferences.write(keys.port, port)
  }

  hasCertificate(): Promise<boolean> {
    return files.exists(certificateFile)
  }

  private take(key: string, value: PreferenceValue | null): void {
    if (Object.values(keys).includes(key)) this.isProxyGone.value = false
    const text = typeof value === 'string' ? value : null
    const { proxyAddress } = this
    if (key === keys.enable) this.enableProxy.value = value === true
    if (key === keys.ip) proxyAddress.value = { ...proxyAddress.value, ip: text }
    if (key === keys.port) proxyAddress.value = { ...proxyAddress.value, port: text }
  }

  private clientOver(client: HttpClient): HttpClient {
    const { enableHook } = HttpHookController.instance
    const send: HttpClient = async (request, options) => {
      const routed = await this.routed(request)
      if (!routed.proxy) return client(routed, options)
      try {
        const reply = await client(routed, options)
        this.isProxyGone.value = false
        return reply
      } catch (error) {
        throw this.proxyFailure(error)
      }
    }
    return (request, options) => {
      if (enableHook.value) return sendHooked(send, request, options)
      return this.enableProxy.value ? send(request, options) : client(request, options)
    }
  }

  /** Names the proxy in the error, since testers may have forgotten it after some days. */
  private proxyFailure(error: unknown): unknown {
    if (!(error instanceof HttpFailure) || error.kind === 'cancelled') return error
    const { ip, port } = this.proxyAddress.value
    const hasAddress = Boolean(ip && port)
    const isSilent = ['socket', 'connectTimeout'].includes(error.kind)
    this.isProxyGone.value = !hasAddress || (isSilent && !error.hasLeft)
    const reason = !hasAddress
      ? '网络代理没有填写 IP 和 Port'
      : this.isProxyGone.value
        ? `网络代理 ${ip}:${port} 连不上（${error.message}）`
        : `${error.message}（经网络代理 ${ip}:${port}）`
    return new HttpFailure(error.kind, reason, error.hasLeft)
  }

  private async routed(request: HttpRequest): Promise<HttpRequest> {
    // The texts of rules are on this phone, where the proxy cannot reach them.
    if (!this.enableProxy.value || HttpHookLocalService.instance.serves(request.url)) return request
    const { ip, port } = this.proxyAddress.value
    return {
      ...request,
      proxy: `${ip}:${port}`,
      proxyCertificate: (await this.hasCertificate())
        ? await files.readText(certificateFile)
        : null,
    }
  }
}
