import type { CaptureState, HookConfig } from '#packages/q_debug_tools/contract.ts'
import { archiveJson } from '#packages/q_debug_tools/src/http/httparchive/http_archive.ts'
import { checkRule, readHookConfig } from '#packages/q_debug_tools/src/http/httphook/hook_config.ts'
import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { HttpThrottleController } from '#packages/q_debug_tools/src/http/httphook/http_throttle_controller.ts'
import { readThrottleConfig } from '#packages/q_debug_tools/src/http/httphook/throttle_config.ts'
import {
  endIntervention,
  interventions,
} from '#packages/q_debug_tools/src/interventions/interventions.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import {
  AbsAppHandler,
  error,
  jsonBody,
  messageOf,
  notFound,
  ok,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { flag, text } from '#toolkit/json_reader.ts'

/** Captures, changes and throttles the app's requests for the browser. */
export class HttpHookHandler extends AbsAppHandler {
  constructor() {
    super('/api/httphook/')
    const controller = HttpHookController.instance
    const throttle = HttpThrottleController.instance
    const configOf = async (request: Request) => readHookConfig(await jsonBody(request))

    this.router.post('/toggle', async ({ req }) => {
      const enable = flag(await jsonBody(req.raw), 'enable')
      if (enable === null) throw new TypeError('"enable" is missing')
      debugPrint(`set HttpHook to ${enable}`)
      await controller.setEnable(enable)
      return ok()
    })
    this.router.post('/throttle', async ({ req }) => {
      const { limitUp, upKb, limitDown, downKb } = readThrottleConfig(await jsonBody(req.raw))
      throttle.setLimitDownload(limitDown, downKb)
      throttle.setLimitUpload(limitUp, upKb)
      return ok()
    })
    this.router.get('/state', () =>
      ok({
        enable: controller.enableHook.value,
        throttle: throttle.throttle.value,
        configLength: controller.hookConfigs.length,
      } satisfies CaptureState),
    )
    this.router.get('/history', () => ok({ list: controller.httpArchives.map(archiveJson) }))
    this.router.post('/clear', () => {
      debugPrint('clear archives')
      controller.clearArchive()
      return ok()
    })
    this.router.get('/config/list', async () => {
      await controller.loadConfigs()
      return ok({ config: controller.hookConfigs })
    })
    this.router.post('/config/matching', async ({ req }) => {
      const url = text(await jsonBody(req.raw), 'url') ?? ''
      await controller.loadConfigs()
      return ok({ config: controller.rulesFor(url) })
    })
    this.router.post('/config/delete', async ({ req }) => {
      const { id } = await configOf(req.raw)
      if (id === null) throw new TypeError('"id" is missing')
      return ok(await controller.delete(id))
    })
    this.router.post('/config/update', async ({ req }) =>
      save(await configOf(req.raw), (config) => controller.update(config)),
    )
    this.router.post('/config/add', async ({ req }) =>
      save(await configOf(req.raw), (config) => controller.add(config)),
    )
    this.router.get('/interventions', () => ok({ list: interventions.value }))
    this.router.post('/interventions/end', async ({ req }) => {
      await endIntervention(text(await jsonBody(req.raw), 'name') ?? '')
      return ok()
    })
    this.router.all('*', () => notFound())
  }
}

/** Checks the rule if it is enabled. Disabled rules may be incomplete. */
async function save(
  config: HookConfig,
  write: (config: HookConfig) => Promise<number>,
): Promise<Response> {
  try {
    if (config.enable) checkRule(config)
  } catch (failure) {
    return error(messageOf(failure))
  }
  return ok(await write(config))
}
