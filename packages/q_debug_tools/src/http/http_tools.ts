/** Registers the panel's tools for the app's requests. */

import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { NetworkDebugger } from '#packages/q_debug_tools/src/http/network_debugger.ts'
import { DebuggerRegister } from '#packages/q_debug_tools/src/register.ts'
import { toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'

/**
 * Shared by the item and the route below, so that both lead to the same page.
 */
const requestsPage = () =>
  import('#packages/q_debug_tools/src/http/httparchive/http_archive_list_page.tsx')

export function registerHttpTools(): void {
  const register = DebuggerRegister.instance
  register.registerItemToDebuggingGroup({
    icon: 'http_capture',
    title: '网络抓包',
    value: HttpHookController.instance.enableHook,
    // Switching is asynchronous, so its promise goes to `toastFailure` instead of being left
    // without a handler.
    onChanged: (isOn) => toastFailure(HttpHookController.instance.setEnable(isOn)),
    page: requestsPage,
  })
  register.registerItemToDebuggingGroup({
    icon: 'http_proxy',
    title: '网络代理',
    value: NetworkDebugger.instance.enableProxy,
    // As with capturing, a failed switch is handed on to be reported.
    onChanged: (isOn) => toastFailure(NetworkDebugger.instance.setEnableProxy(isOn)),
    page: () => import('#packages/q_debug_tools/src/http/network_proxy_config_page.tsx'),
  })
  // The badge over the app opens the panel by this route name, so it must stay equal to the name
  // that `init` passes to `showDebuggerDialog`.
  register.registerPageRoute('http_hook', { title: '网络抓包', page: requestsPage })
}
