/**
 * Tools for test builds, with which testers inspect and change the running app. They are loaded
 * after the app's first view.
 */

export type { BaseKeyValue } from '#packages/q_debug_tools/contract.ts'
export * as Debugger from '#packages/q_debug_tools/src/debugger.ts'
export { interventions } from '#packages/q_debug_tools/src/interventions/interventions.ts'
export { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
export { DebuggerRegister } from '#packages/q_debug_tools/src/register.ts'
export {
  ServerEnv,
  type ServerEnvConfig,
} from '#packages/q_debug_tools/src/serverconfig/server_env.ts'
export { stepAside } from '#packages/q_debug_tools/src/widgets/debug_window.tsx'
export { showDebugger } from '#packages/q_debug_tools/src/widgets/floating_button_widget.tsx'
export { InfoList } from '#packages/q_debug_tools/src/widgets/info_list.tsx'
export {
  SimpleList,
  SimpleListToggleWidget,
} from '#packages/q_debug_tools/src/widgets/simple_list.tsx'
export { toastFailure } from '#packages/q_debug_tools/src/widgets/toast.tsx'
