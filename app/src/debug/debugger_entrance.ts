/**
 * Loads the debug tools, in builds for tests only. They load after the first view; requests wait
 * for them only if a tester has chosen other servers or a proxy.
 */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { isDebugPackage, isTestChannel } from '#app/utils/common_utils/ui_utils.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { once } from '#platform/once.ts'

type AppTools = typeof import('#app/debug/app_tools.ts')

/** Null until the tools are loaded. */
let tools: AppTools | null = null
/** The root element of the app's first view. */
let appRoot: HTMLElement | null = null

/** Whether testers can open the tools in this build, and so undo what they have chosen. */
const hasTools = () => isDebugPackage() || isTestChannel()

/** Called before the first request. */
export async function applyChoices(): Promise<void> {
  // In other builds a tester could not undo choices that an earlier build for tests has stored.
  if (!hasTools()) return
  if (SpUtil.has('KEY_SERVER_INDEX') || SpUtil.getBool('KEY_PROXY_ENABLE')) await load()
}

/** Called once, when the first view is there. */
export async function init(root: HTMLElement): Promise<void> {
  appRoot = root
  if (hasTools()) await start()
}

/** Shows the round button that opens the panel of the tools. */
export async function showDebugger(): Promise<void> {
  try {
    const { showDebugger } = await start()
    showDebugger()
  } catch (error) {
    showQToast(`调试工具打不开：${error}`)
  }
}

/** The origin that replaces one of production, if a tester has chosen another server. */
export const mapHost = (host: string): string =>
  (hasTools() && tools?.ServerEnv.instance.mapHost(host)) || host

/** The device id that the chosen servers expect, if any. */
export const fixedDeviceId = () => tools?.ServerEnv.instance.getEnvValue()

async function start(): Promise<AppTools> {
  const loaded = await load()
  if (appRoot) loaded.start(appRoot)
  return loaded
}

/** Loads the tools. After a failure it can be called again. */
const load = once(async (): Promise<AppTools> => {
  tools = await import('#app/debug/app_tools.ts')
  await tools.init()
  return tools
})
