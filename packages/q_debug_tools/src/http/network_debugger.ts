/** The interceptor below all requests of the app: captures them, and sends them through a proxy. */

import { fetchPicturesWithPhone } from '#packages/plumo_image/index.ts'
import { showHttpFloatBtn } from '#packages/q_debug_tools/src/http/http_float_button.tsx'
import { sendHooked } from '#packages/q_debug_tools/src/http/httphook/http_hook.ts'
import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { HttpHookLocalService } from '#packages/q_debug_tools/src/http/httphook/http_hook_local_service.ts'
import { directories, files } from '#platform/files.ts'
import { type HttpClient, type HttpRequest, wrapHttpClient } from '#platform/http.ts'
import { type PreferenceValue, preferenceChanges, preferences } from '#platform/preferences.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** As typed; null where nothing ever was. */
interface ProxyAddress {
  readonly ip: string | null
  readonly port: string | null
}

const keys = { enable: 'KEY_PROXY_ENABLE', ip: 'KEY_PROXY_IP', port: 'KEY_PROXY_PORT' }
/** Testers put the proxy's certificate there, or what is encrypted does not pass. */
const certificateFile = `${directories.support}/proxy-ca.pem`

export class NetworkDebugger {
  static readonly instance = new NetworkDebugger()

  readonly enableProxy = new Notifier(false)
  readonly proxyAddress = new Notifier<ProxyAddress>({ ip: null, port: null })

  /**
   * Called once, at the start. All but the stored settings works also where these cannot be read.
   * `openRequests` is where the traffic badge leads.
   */
  async init(openRequests: () => void): Promise<void> {
    const { enableHook } = HttpHookController.instance
    wrapHttpClient((client) => this.clientOver(client))
    showHttpFloatBtn(openRequests)
    fetchPicturesWithPhone(() => enableHook.value || this.enableProxy.value)
    // The tester's browser can write the settings, too.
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
    const text = typeof value === 'string' ? value : null
    const { proxyAddress } = this
    if (key === keys.enable) this.enableProxy.value = value === true
    if (key === keys.ip) proxyAddress.value = { ...proxyAddress.value, ip: text }
    if (key === keys.port) proxyAddress.value = { ...proxyAddress.value, port: text }
  }

  private clientOver(client: HttpClient): HttpClient {
    const { enableHook } = HttpHookController.instance
    const send: HttpClient = async (request, options) => client(await this.routed(request), options)
    return (request, options) => {
      if (enableHook.value) return sendHooked(send, request, options)
      return this.enableProxy.value ? send(request, options) : client(request, options)
    }
  }

  private async routed(request: HttpRequest): Promise<HttpRequest> {
    // The proxy's machine does not have the texts of the rules.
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
