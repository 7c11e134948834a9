/*
 * Serves two POST calls: one replies with the clipboard's text, the other stores the `text` of a
 * JSON body.
 */
import {
  AbsAppHandler,
  jsonBody,
  notFound,
  ok,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { clipboard } from '#platform/clipboard.ts'
import { text } from '#toolkit/json_reader.ts'

/** Reads and writes the phone's clipboard for the browser. */
export class ClipBoardHandler extends AbsAppHandler {
  constructor() {
    super('/api/clipboard/')
    // A clipboard that gives null is sent as an empty text, so the page gets a string in either
    // case.
    this.router.post('/read', async () => ok({ text: (await clipboard.read()) ?? '' }))
    this.router.post('/write', async ({ req }) => {
      await clipboard.write(text(await jsonBody(req.raw), 'text') ?? '')
      return ok()
    })
    // Must stay last, since Hono tries routes in the order in which they were added.
    this.router.all('*', () => notFound())
  }
}
