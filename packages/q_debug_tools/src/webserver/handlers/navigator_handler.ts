import { debuggedApp } from '#packages/q_debug_tools/src/debugged_app.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { findRoute, readNavigators } from '#packages/q_debug_tools/src/navigator/navigator_info.ts'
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
    this.router.post('/pop', async ({ req }) => pop(text(await jsonBody(req.raw), 'name') ?? ''))
    this.router.all('*', () => notFound())
  }
}

/**
 * Closes the route and all above it, except the bottom one, without which the app would be empty.
 */
function pop(name: string): Response {
  debugPrint(`pop route ${name} ...`)
  const found = findRoute(name)
  if (!found) return notFound('route not found')
  const { navigator, route } = found
  const routes = navigator.routes.value
  for (const above of routes.slice(routes.indexOf(route)).reverse()) navigator.close(above)
  return ok()
}
