import {
  AbsAppHandler,
  error,
  jsonBody,
  notFound,
  ok,
  tooManyTries,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import type { PhoneIdentity } from '#packages/q_debug_tools/src/webserver/phone_identity.ts'
import type { PinCheck } from '#packages/q_debug_tools/src/webserver/pin_and_token.ts'
import { text } from '#toolkit/json_reader.ts'

/** Checks a PIN for the browser, which can first make sure that it talks to this phone. */
export class PinHandler extends AbsAppHandler {
  constructor(pinCheck: PinCheck, phone: PhoneIdentity) {
    super('/api/pin/')
    this.router.post('/check', async ({ req }) => {
      const access = pinCheck.check(text(await jsonBody(req.raw), 'pin') ?? '')
      if (access === 'locked') return tooManyTries()
      return access === 'granted' ? ok() : error('PIN Error')
    })
    this.router.post('/check/key', () => ok(phone.visitorKey()))
    this.router.post('/check/phone', async ({ req }) => {
      const body = await jsonBody(req.raw)
      return ok(phone.prove(text(body, 'id') ?? '', text(body, 'question') ?? ''))
    })
    // Only calls below "check" need no PIN.
    this.router.get('/key', () => ok(phone.testerKey()))
    this.router.all('*', () => notFound())
  }
}
