/**
 * Draws the app's pictures (`npm run pictures`), makes sample media (`npm run samples`) or takes the
 * picture of the app in README (`npm run portrait`). Works in a fresh clone too.
 */

import { installChromium } from './chromium.js'
import { run, tell } from './run.js'
import { generateMessages, installPackages } from './set_up.js'
import './end_with_npm.js'

const programs = {
  pictures: 'scripts/pictures/draw.ts',
  samples: 'scripts/samples.ts',
  portrait: 'scripts/portrait/take.ts',
}
const [kind, ...values] = process.argv.slice(2)

try {
  await installPackages()
  await generateMessages()
  if (kind === 'portrait') await installChromium()
  const program = programs[/** @type {keyof typeof programs} */ (kind)]
  const { succeeded } = await run(['tsx', program, ...values], { show: true })
  if (!succeeded) process.exitCode = 1
} catch (error) {
  tell(error)
  process.exitCode = 1
}
