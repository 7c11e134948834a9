/** Runs the sample server as a program of its own. */

import { join } from 'node:path'
import { startSampleServer } from '#sample_server/app.ts'

const { SAMPLE_PORT, PLUMO_SIGN_KEY, PLUMO_DATA } = process.env
/**
 * The photo audit gets its keys only if both variables are set; with one of them missing,
 * `photoAudit` is undefined.
 */
const { PLUMO_AUDIT_SECRET: accessSecret, PLUMO_AUDIT_PRIVATE_KEY: privateKey } = process.env

if (PLUMO_SIGN_KEY) {
  const server = await startSampleServer({
    port: Number(SAMPLE_PORT || 0),
    signKey: PLUMO_SIGN_KEY,
    photoAudit: accessSecret && privateKey ? { accessSecret, privateKey } : undefined,
    folder: PLUMO_DATA ? join(PLUMO_DATA, 'server') : undefined,
  })
  console.log(`The sample server answers at ${server.origin}/`)
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    // `once` drops the handler after its first call, so a second signal of the same kind ends the
    // process at once if closing hangs.
    process.once(signal, () => server.close().then(() => process.exit()))
  }
} else {
  console.error('PLUMO_SIGN_KEY is missing: the key with which the phone signs its calls.')
  process.exitCode = 1
}
