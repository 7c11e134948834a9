/**
 * The app's way to its debug tools, which only builds for tests load. They come once the first view
 * is there, and keep nobody waiting but testers who have sent the app's requests elsewhere.
 */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { isDebugPackage } from '#app/utils/common_utils/ui_utils.ts'
import * as SpUtil from '#app/utils/sp_util.ts'

type AppTools = typeof import('#app/debug/app_tools.ts')

/** Null until they are loaded. */
let tools: AppTools | null = null
let loading: Promise<AppTools> | null = null
/** Holds the app's first view. */
let appRoot: HTMLElement | null = null

/** Called before the first request. */
export async function applyChoices(): Promise<void> {
  // What was chosen in an earlier build for tests could not be taken back in this one.
  if (!isDebugPackage()) return
  if (SpUtil.has('KEY_SERVER_INDEX') || SpUtil.getBool('KEY_PROXY_ENABLE')) await load()
}

/** Called once, when the first view is there. */
export async function init(root: HTMLElement): Promise<void> {
  appRoot = root
  if (isDebugPackage()) await start()
}

/** Shows the round button that opens the panel. */
export async function showDebugger(): Promise<void> {
  try {
    const { showDebugger } = await start()
    showDebugger()
  } catch (error) {
    showQToast(`调试工具打不开：${error}`)
  }
}

/** The origin to call in place of one of production. */
export const mapHost = (host: string): string =>
  (isDebugPackage() && tools?.ServerEnv.instance.mapHost(host)) || host

/** The device id that the chosen servers want to see, if they want one. */
export const fixedDeviceId = () => tools?.ServerEnv.instance.getEnvValue()

async function start(): Promise<AppTools> {
  const loaded = await load()
  if (appRoot) loaded.start(appRoot)
  return loaded
}

/** Can be tried again after a failure. */
function load(): Promise<AppTools> {
  loading ??= import('#app/debug/app_tools.ts')
    .then(async (loaded) => {
      tools = loaded
      await loaded.init()
      return loaded
    })
    .catch((error) => {
      loading = null
      throw error
    })
  return loading
}
