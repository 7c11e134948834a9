/** The sample server for tests. */

import { generateKeyPairSync } from 'node:crypto'
import { afterAll } from 'vitest'
import { startSampleServer } from '#sample_server/app.ts'
import { writeJson } from '#sample_server/json.ts'
import type { Switch } from '#sample_server/switches.ts'
import { Phone } from '#sample_server/testing/phone.ts'

/** Call it once at the top of a test file; the server ends with the file. */
export async function startServer() {
  const signKey = 'a key for tests'
  const accessSecret = 'anothersecretfortests'
  const { publicKey, privateKey } = generateKeyPairSync('rsa', {
    modulusLength: 512,
    publicKeyEncoding: { type: 'spki', format: 'pem' },
    privateKeyEncoding: { type: 'pkcs1', format: 'pem' },
  })
  const photoAudit = { accessSecret, privateKey }
  const { origin, close } = await startSampleServer({ port: 0, signKey, photoAudit })
  afterAll(close)
  return {
    origin,
    phone: new Phone(origin, signKey),
    /** With these a device of the stand-in phone calls this server. */
    deviceSettings: {
      signKey,
      siteAddresses: { '.plumo.example': origin },
      photoAudit: { accessSecret, publicKey, userAgent: 'tests' },
    },
    async setSwitch(next: Switch): Promise<void> {
      await fetch(`${origin}/_switches`, { method: 'POST', body: writeJson(next) })
    },
  }
}
