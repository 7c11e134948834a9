/** Finds the browser that tests run in, and installs it where that is possible. */

import { existsSync } from 'node:fs'
import { homedir } from 'node:os'
import { delimiter, join } from 'node:path'
import { Obstacle, run } from './run.js'

const { env, platform } = process
const hasInstallers = platform === 'win32' || platform === 'darwin'

/** The folders in which the browsers lie. Playwright's own one cannot play H.264. */
const folders = {
  win32: [env.ProgramFiles, env['ProgramFiles(x86)'], env.LOCALAPPDATA],
  darwin: ['/Applications', join(homedir(), 'Applications')],
  other: (env.PATH ?? '').split(delimiter),
}
const programs = {
  win32: ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe'],
  darwin: ['Google Chrome', 'Microsoft Edge'].map((name) => `${name}.app/Contents/MacOS/${name}`),
  other: ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'],
}

/**
 * The program named in CHROMIUM, else the first known one.
 * @returns {string | undefined}
 */
export function chromiumPath() {
  const system = hasInstallers ? platform : 'other'
  return env.CHROMIUM || programs[system].map((name) => find(name, folders[system])).find(Boolean)
}

/** Installs Debian's Chromium, and a font for Chinese, unless there is a browser already. */
export async function installChromium() {
  if (chromiumPath()) return
  if (hasInstallers) {
    throw new Obstacle(
      'The tests need Google Chrome: install it, or name a browser like it in CHROMIUM.',
    )
  }
  if (process.getuid?.() !== 0 || !find('apt-get', folders.other)) {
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

/**
 * @param {string} program
 * @param {readonly (string | undefined)[]} folders
 */
function find(program, folders) {
  return folders.map((folder = '') => join(folder, program)).find((path) => existsSync(path))
}
