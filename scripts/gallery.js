/** Shows the parts that pages are made of. Works in a fresh clone too. */

import { run, tell } from './run.js'
import { generateMessages, installPackages } from './set_up.js'

try {
  await installPackages()
  await generateMessages()
  await run(['vite', '--config', 'app/src/pages/ui_gallery/vite.config.ts'], { show: true })
} catch (error) {
  tell(error)
  process.exitCode = 1
}
