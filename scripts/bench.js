/** Takes all measurements, also in a fresh clone. */

import { installChromium } from './chromium.js'
import { run, tell } from './run.js'
import { generateMessages, installPackages } from './set_up.js'

try {
  await installPackages()
  await installChromium()
  await generateMessages()
  const { succeeded } = await run(['tsx', 'scripts/measurements.ts'], { show: true })
  process.exitCode = succeeded ? 0 : 1
} catch (error) {
  tell(error)
  process.exitCode = 1
}
