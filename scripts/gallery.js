/** Shows the parts that pages are made of. Works in a fresh clone too. */

import { join } from 'node:path'
import { root, tell } from './run.js'
import { generateMessages, installPackages } from './set_up.js'
import './end_with_npm.js'

try {
  await installPackages()
  await generateMessages()
  // In this process, which then needs nobody to end it.
  const { createServer } = await import('vite')
  const configFile = join(root, 'app/src/pages/ui_gallery/vite.config.ts')
  const server = await createServer({ configFile })
  await server.listen()
  server.printUrls()
} catch (error) {
  tell(error)
  process.exitCode = 1
}
