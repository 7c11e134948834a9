/** Configures the network client for the product's server, and sends the first requests. */

import { settings } from '#app/config/settings.ts'
import * as DebuggerEntrance from '#app/debug/debugger_entrance.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { renewLogin } from '#app/service/account/login_renewal.ts'
import * as IndustryListUtil from '#app/service/network/industry_list_util.ts'
import { initServerConfig } from '#app/service/network/server_config.ts'
import { signInterceptor } from '#app/service/network/sign_interceptor.ts'
import * as TemplateFilterConditionUtil from '#app/service/network/template_filter_condition_util.ts'
import { consentGiven } from '#app/service/privacy_consent.ts'
import { deviceId } from '#app/utils/deviceid_manager.ts'
import { quickAddCustomStatEvent } from '#packages/halcyon/index.ts'
import { HttpManager, type NetworkRequest } from '#packages/plumo_network/index.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export function initNetWork(): void {
  HttpManager.instance.init({
    logger: { quickAddCustomStatEvent },
    cookieDomainCallback: getCookieDomain,
    cookieCallback: getCookiesParam,
    permission: consentGiven,
    renewLogin,
    hostCallback: getHost,
    headers: {
      // Read for each request, since a slow phone tells its version late.
      get dock_appversion() {
        return `plumo_${deviceInfo().appVersion}`
      },
    },
    interceptors: [signInterceptor],
  })
}

/** Until the answers come, the app works with its own values. */
export function initNetData(): void {
  unawaited(initServerConfig(), 'reading the configuration of the server')
  unawaited(IndustryListUtil.initIndustryList(), 'reading the industries')
  unawaited(TemplateFilterConditionUtil.initTemplateFilterList(), 'reading the template filters')
}

const getHost = ({ customHost }: NetworkRequest): string =>
  DebuggerEntrance.mapHost(customHost || settings.apiBaseUrl)

/** The last two labels of the host, for all of the product's servers to share the cookies. */
function getCookieDomain(request: NetworkRequest): string | null {
  const labels = new URL(getHost(request)).hostname.split('.').slice(-2)
  return labels.length < 2 ? null : `.${labels.join('.')}`
}

const getCookiesParam = () => ({
  ...AccountManager.instance.cookies,
  did: deviceId && (DebuggerEntrance.fixedDeviceId() || deviceId),
  qpn: 'tovi_creator',
  qpf: deviceInfo().platform === 'android' ? 'ANDROID_PHONE' : 'IPHONE',
})
