import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import {
  isWatching,
  watchLog,
} from '#packages/q_debug_tools/src/logwatcher/log_watcher_controller.ts'
import {
  AbsAppHandler,
  jsonBody,
  notFound,
  ok,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { flag } from '#toolkit/json_reader.ts'

/** Switches the pushing of the app's diagnostic lines to the browser. */
export class LogWatcherHandler extends AbsAppHandler {
  constructor() {
    super('/api/logwatcher/')
    this.router.post('/toggle', async ({ req }) => {
      const enable = flag(await jsonBody(req.raw), 'enable') ?? false
      debugPrint(`set LogWatcher to ${enable}`)
      watchLog(enable)
      return ok()
    })
    this.router.get('/state', () => ok({ enable: isWatching() }))
    this.router.all('*', () => notFound())
  }
}
