/** Registers the tools that do not depend on the app. */

import { registerHttpTools } from '#packages/q_debug_tools/src/http/http_tools.ts'
import {
  areFrameTimesShown,
  showFrameTimes,
} from '#packages/q_debug_tools/src/performance/frame_times.tsx'
import { DebuggerRegister } from '#packages/q_debug_tools/src/register.ts'
import { ServerEnv } from '#packages/q_debug_tools/src/serverconfig/server_env.ts'
import {
  hideDebugger,
  isDebuggerShown,
  showDebugger,
} from '#packages/q_debug_tools/src/widgets/floating_button_widget.tsx'

/**
 * Call this once the server configurations have been read: whether the server item exists is
 * decided here, from the configs present at this moment, and configs that arrive later add no
 * item.
 */
export function registerDefault(): void {
  const register = DebuggerRegister.instance
  register.registerItemToInfoGroup({
    icon: 'app_info',
    title: 'App信息',
    // Each page is given as a function with a dynamic import, so its module is loaded when the
    // function is called and not at registration.
    page: () => import('#packages/q_debug_tools/src/appinfo/app_info_page.tsx'),
  })
  register.registerItemToInfoGroup({
    icon: 'device_info',
    title: '设备信息',
    page: () => import('#packages/q_debug_tools/src/deviceinfo/device_info_page.tsx'),
  })
  register.registerItemToKitGroup({
    icon: 'bug',
    title: '悬浮按钮',
    value: isDebuggerShown,
    onChanged: (isOn) => (isOn ? showDebugger() : hideDebugger()),
  })
  register.registerItemToKitGroup({
    icon: 'file_explorer',
    title: '文件浏览',
    page: () => import('#packages/q_debug_tools/src/fileexplorer/file_explorer_page.tsx'),
  })
  register.registerItemToKitGroup({
    icon: 'frame_times',
    title: '性能监控',
    value: areFrameTimesShown,
    onChanged: showFrameTimes,
  })
  const env = ServerEnv.instance
  // Without any configured server there is nothing to choose, so the item is left out altogether.
  if (env.configs.value.length > 0) {
    register.registerItemToDebuggingGroup({
      icon: 'server_config',
      title: '服务器配置',
      // A function rather than a text, so that a call after another server has been chosen gives
      // the new name. It gives an empty text while none is selected.
      description: () => env.selected?.name ?? '',
      page: () => import('#packages/q_debug_tools/src/serverconfig/server_env_config_page.tsx'),
    })
  }
  registerHttpTools()
}
