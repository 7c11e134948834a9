/** Takes all measurements, or those named: `npm run bench media`. Works in a fresh clone too. */

import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { installChromium } from './chromium.js'
import { root, run, tell } from './run.js'
import { generateMessages, installPackages } from './set_up.js'
import './end_with_npm.js'

try {
  await installPackages()
  await installChromium()
  await generateMessages()
  const names = process.argv.slice(2)
  for (const file of readdirSync(join(root, 'scripts/bench')).sort()) {
    if (names.length > 0 && !names.includes(file.replace('.ts', ''))) continue
    // Each has a phone of its own, and the app's modules know only one.
    const { succeeded } = await run(['tsx', 'scripts/measure.ts', file], { show: true })
    if (!succeeded) process.exitCode = 1
  }
} catch (error) {
  tell(error)
  process.exitCode = 1
}
