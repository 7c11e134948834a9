/** The sample server for tests. */

import { afterAll } from 'vitest'
import { startSampleServer } from '#sample_server/app.ts'
import type { Switch } from '#sample_server/switches.ts'
import { Phone } from '#sample_server/testing/phone.ts'

/** Call it once at the top of a test file; the server ends with the file. */
export async function startServer() {
  const signKey = 'a key for tests'
  const { origin, close } = await startSampleServer({ port: 0, signKey })
  afterAll(close)
  return {
    origin,
    phone: new Phone(origin, signKey),
    /** With these a device of the stand-in phone calls this server. */
    deviceSettings: { signKey, siteAddresses: { '.plumo.example': origin } },
    async setSwitch(next: Switch): Promise<void> {
      await fetch(`${origin}/_switches`, { method: 'POST', body: JSON.stringify(next) })
    },
  }
}
