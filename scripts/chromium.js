/** Finds the browser that tests run in, and installs it where that is possible. */

import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { Obstacle, run } from './run.js'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/**
 * The program named in CHROMIUM, else the first known one on PATH.
 * @returns {string | undefined}
 */
export function chromiumPath() {
  return process.env.CHROMIUM || names.map(findProgram).find((path) => path)
}

/** Installs Debian's Chromium, and a font for Chinese, unless there is a browser already. */
export async function installChromium() {
  if (chromiumPath()) return
  if (process.getuid?.() !== 0 || !findProgram('apt-get')) {
    throw new Obstacle(
      'The tests need Chromium: install it (Debian: sudo apt-get install chromium fonts-noto-cjk), or name the program in CHROMIUM.',
    )
  }
  console.log('Installing Chromium …')
  await run(['apt-get', 'update'])
  const { succeeded, output } = await run([
    'apt-get',
    'install',
    '--yes',
    '--no-install-recommends',
    'chromium',
    'fonts-noto-cjk',
  ])
  if (succeeded) return
  console.error(output)
  throw new Obstacle('Chromium could not be installed; apt-get says why above.')
}

/** @param {string} name */
function findProgram(name) {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return folders.map((folder) => join(folder, name)).find((path) => existsSync(path))
}
