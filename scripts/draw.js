/**
 * Draws the app's pictures (`npm run pictures`) or makes sample media (`npm run samples`). Works in a
 * fresh clone too.
 */

import { run, tell } from './run.js'
import { generateMessages, installPackages } from './set_up.js'

const [kind, ...values] = process.argv.slice(2)
const program = kind === 'pictures' ? 'scripts/pictures/draw.ts' : 'scripts/samples.ts'

try {
  await installPackages()
  await generateMessages()
  const { succeeded } = await run(['tsx', program, ...values], { show: true })
  if (!succeeded) process.exitCode = 1
} catch (error) {
  tell(error)
  process.exitCode = 1
}
