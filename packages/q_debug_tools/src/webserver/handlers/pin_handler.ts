import {
  AbsAppHandler,
  error,
  jsonBody,
  notFound,
  ok,
  tooManyTries,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import type { PinCheck } from '#packages/q_debug_tools/src/webserver/pin_and_token.ts'
import { text } from '#toolkit/json_reader.ts'

/** Checks a PIN for the browser. This is the only call that needs none. */
export class PinHandler extends AbsAppHandler {
  constructor(pinCheck: PinCheck) {
    super('/api/pin/')
    this.router.post('/check', async ({ req }) => {
      const access = pinCheck.check(text(await jsonBody(req.raw), 'pin') ?? '')
      if (access === 'locked') return tooManyTries()
      return access === 'granted' ? ok() : error('PIN Error')
    })
    this.router.all('*', () => notFound())
  }
}
