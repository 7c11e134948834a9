import { archiveJson } from '#packages/q_debug_tools/src/http/httparchive/http_archive.ts'
import { readHookConfig } from '#packages/q_debug_tools/src/http/httphook/hook_config.ts'
import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { HttpThrottleController } from '#packages/q_debug_tools/src/http/httphook/http_throttle_controller.ts'
import { readThrottleConfig } from '#packages/q_debug_tools/src/http/httphook/throttle_config.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import {
  AbsAppHandler,
  jsonBody,
  notFound,
  ok,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { flag } from '#toolkit/json_reader.ts'

/** Lets a browser capture the app's requests, change them by rules and slow them down. */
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
        throttle: throttle.throttle,
        configLength: controller.hookConfigs.length,
      }),
    )
    this.router.get('/history', () => ok({ list: controller.httpArchives.map(archiveJson) }))
    this.router.post('/clear', () => {
      debugPrint('clear archives')
      controller.clearArchive()
      return ok()
    })
    this.router.get('/config/list', () => ok({ config: controller.hookConfigs }))
    this.router.post('/config/delete', async ({ req }) => {
      const { id } = await configOf(req.raw)
      if (id === null) throw new TypeError('"id" is missing')
      return ok(await controller.delete(id))
    })
    this.router.post('/config/update', async ({ req }) =>
      ok(await controller.update(await configOf(req.raw))),
    )
    this.router.post('/config/add', async ({ req }) =>
      ok(await controller.add(await configOf(req.raw))),
    )
    this.router.all('*', () => notFound())
  }
}
