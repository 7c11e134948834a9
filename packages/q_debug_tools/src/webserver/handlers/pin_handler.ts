import {
  AbsAppHandler,
  error,
  jsonBody,
  notFound,
  ok,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { text } from '#toolkit/json_reader.ts'

/** Tells a browser whether it was given the right PIN. The one call that needs none. */
export class PinHandler extends AbsAppHandler {
  constructor(pin: () => string) {
    super('/api/pin/')
    this.router.post('/check', async ({ req }) => {
      return text(await jsonBody(req.raw), 'pin') === pin() ? ok() : error('PIN Error')
    })
    this.router.all('*', () => notFound())
  }
}
