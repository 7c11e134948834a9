/** Sets up the debug tools for this app: its servers, its pages, and tools of its own. */

import { settings } from '#app/config/settings.ts'
import { serverConfigs } from '#app/debug/server_configs.ts'
import { LeakcanaryConfig } from '#app/debug/tools/leakcanary_config.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { openGallery } from '#app/routers/open_gallery.tsx'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { signAnew } from '#app/service/network/sign_interceptor.ts'
import { isDebugPackage } from '#app/utils/common_utils/ui_utils.ts'
import { hideFpsViewer, isFpsViewerShown, showFpsViewer } from '#app/utils/fps_utils.tsx'
import * as QLog from '#app/utils/q_log.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import {
  Debugger,
  DebuggerRegister,
  debugPrint,
  interventions,
  stepAside,
  toastFailure,
} from '#packages/q_debug_tools/index.ts'
import { QException } from '#packages/qrouter_generator/index.ts'

export { ServerEnv, showDebugger } from '#packages/q_debug_tools/index.ts'

/** Called once. When it resolves, requests go to the servers that testers have chosen. */
export function init(): Promise<void> {
  QLog.setUp({ print: debugPrint })
  // A copy of an earlier reply would hide what testers have changed since.
  interventions.listen(() => HttpManager.instance.cache.forgetMemory())
  return Debugger.init(serverConfigs, signAnew)
}

let isStarted = false

/** Called when the root view is there. Only the first call counts. */
export function start(root: HTMLElement): void {
  if (isStarted) return
  isStarted = true
  Debugger.start(
    { root, pushNamed },
    {
      staticContentOrigin: settings.staticBaseUrl,
      startWebServer: isDebugPackage(),
    },
  )
  registerTools()
}

/** Rejects with a text for testers if the page does not open. */
async function pushNamed(url: string): Promise<void> {
  try {
    await appNavigator.pushNamed(url)
  } catch (error) {
    throw error instanceof QException ? new Error(error.desc) : error
  }
}

function registerTools(): void {
  const register = DebuggerRegister.instance
  register.registerItemToInfoGroup({
    icon: 'user_info',
    title: '用户信息',
    description: () => (AccountManager.instance.isLogin ? '已登录' : '未登录'),
    page: () => import('#app/debug/tools/user_info_page.tsx'),
  })
  register.registerItemToInfoGroup({
    icon: 'app_state',
    title: '运行状态',
    page: () => import('#app/debug/tools/app_state_page.tsx'),
  })
  register.registerItemToKitGroup({
    icon: 'ui_gallery',
    title: 'UI规范',
    // The gallery opens among the app's own pages, so the tools make room for it.
    onTap: () => toastFailure(stepAside(openGallery())),
  })
  const leakcanary = LeakcanaryConfig.instance
  register.registerItemToKitGroup({
    icon: 'leak_check',
    title: 'LeakCanary',
    value: leakcanary.isChecking,
    onChanged: (isOn) => toastFailure(leakcanary.updateLeakingCheckFlag(isOn)),
    page: () => import('#app/debug/tools/leakcanary_config_page.tsx'),
    pageTitle: 'Leakcanary 配置',
  })
  register.registerItemToKitGroup({
    icon: 'fps_viewer',
    title: 'FpsViewer',
    value: isFpsViewerShown,
    onChanged: (isOn) => (isOn ? showFpsViewer() : hideFpsViewer()),
  })
  register.registerItemToDebuggingGroup({ icon: 'js_bridge', title: 'JsBridge测试' })
}
