import { debuggedApp } from '#packages/q_debug_tools/src/debugged_app.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { closeRoute, readNavigators } from '#packages/q_debug_tools/src/navigator/navigator_info.ts'
import {
  AbsAppHandler,
  error,
  jsonBody,
  messageOf,
  notFound,
  ok,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { text } from '#toolkit/json_reader.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Milliseconds in which a page that cannot be opened must have failed. */
const longestOpening = 400

/** Lists, opens and closes the app's pages for the browser. */
export class NavigatorHandler extends AbsAppHandler {
  constructor() {
    super('/api/navigator/')
    this.router.get('/state', async () => ok(await readNavigators()))
    this.router.post('/push', async ({ req }) => {
      const url = text(await jsonBody(req.raw), 'url') ?? ''
      debugPrint(`push ${url}`)
      const { pushNamed } = await debuggedApp
      // This resolves only when the page is closed again, but rejects soon if it cannot be opened.
      const pushing = pushNamed(url)
      unawaited(pushing, `opening ${url}`)
      const opened = new Promise((resolve) => setTimeout(resolve, longestOpening))
      return Promise.race([pushing, opened]).then(
        () => ok(),
        (failure) => error(messageOf(failure)),
      )
    })
    this.router.post('/pop', async ({ req }) => {
      const name = text(await jsonBody(req.raw), 'name') ?? ''
      debugPrint(`pop route ${name} ...`)
      return closeRoute(name) ? ok() : notFound('route not found')
    })
    this.router.all('*', () => notFound())
  }
}
