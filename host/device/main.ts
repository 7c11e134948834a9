/** Starts the phone. */

import { builtPage, developedPage } from '#host/device/page_source.ts'
import { startPhone } from '#host/device/phone_server.ts'
import { readSettings } from '#host/device/settings.ts'

const page = process.env.PLUMO_DEVELOPING ? developedPage : () => builtPage()
/**
 * An unset or empty PORT gives 4300.
 */
const phone = await startPhone(readSettings(), Number(process.env.PORT || 4300), page)
console.log(`The phone is on at ${phone.url}`)

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  // A listener replaces Node's default exit on these signals, so the handler has to end the
  // process itself.
  process.once(signal, () => {
    phone.close()
    process.exit()
  })
}
