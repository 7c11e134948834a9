/** Runs other programs for the project's own commands. */

import { execFile, spawn } from 'node:child_process'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

/** Something that the person at the keyboard can mend: the message is the one sentence to read. */
export class Obstacle extends Error {}

const isWindows = process.platform === 'win32'

/** Programs that are scripts for Node. Windows does not start those by their names. */
const scripts = new Map([
  ['biome', join(root, 'node_modules/@biomejs/biome/bin/biome')],
  ['buf', join(root, 'node_modules/@bufbuild/buf/bin/buf')],
  ['tsc', join(root, 'node_modules/typescript/bin/tsc')],
  ['tsx', join(root, 'node_modules/tsx/dist/cli.mjs')],
  ['vite', join(root, 'node_modules/vite/bin/vite.js')],
  ['vitest', join(root, 'node_modules/vitest/vitest.mjs')],
])
// npm tells its commands where it lies. So do other package managers, which do not know "npm ci".
const { npm_execpath: npm = '' } = process.env
if (npm.endsWith('npm-cli.js')) scripts.set('npm', npm)

const stopSignals = ['SIGINT', 'SIGTERM', 'SIGHUP']

/**
 * Runs a program to its end and gives what it wrote; with `show` it writes to the screen itself.
 * @param {readonly [name: string, ...values: string[]]} program
 * @param {{ show?: boolean, settings?: Record<string, string> }} [options]
 * @returns {Promise<{ succeeded: boolean, output: string }>}
 */
export function run([name, ...values], { show = false, settings = {} } = {}) {
  return new Promise((resolve) => {
    let isStopping = false
    const stop = () => {
      // npm that is ended while it cleans up leaves half of it behind.
      if (isStopping) return
      isStopping = true
      child.on('close', () => process.exit(1))
      endWithChildren(child)
    }
    // Before the program runs: who stops this command as soon as it says something, stops both.
    for (const signal of stopSignals) process.once(signal, stop)
    const script = scripts.get(name)
    const [command, ...words] = script ? [process.execPath, script, ...values] : [name, ...values]
    const child = spawn(command, words, {
      cwd: root,
      env: { ...process.env, ...settings },
      stdio: show ? 'inherit' : ['ignore', 'pipe', 'pipe'],
      // A group of its own, which Windows does not have: there it would open a window.
      detached: !isWindows,
    })
    let output = ''
    for (const stream of [child.stdout, child.stderr]) {
      stream?.setEncoding('utf8').on('data', (text) => {
        output += text
      })
    }
    const finish = (/** @type {boolean} */ succeeded) => {
      for (const signal of stopSignals) process.off(signal, stop)
      resolve({ succeeded, output })
    }
    child.on('error', (error) => {
      output += error.message
      finish(false)
    })
    child.on('close', (code) => finish(code === 0))
  })
}

/**
 * A compiler or browser that went on would disturb the next command.
 * @param {import('node:child_process').ChildProcess} program
 */
function endWithChildren(program) {
  const { pid } = program
  if (!pid) return
  if (isWindows) execFile('taskkill', ['/pid', String(pid), '/t', '/f'], () => program.kill())
  else process.kill(-pid)
}

/** Errors of the system whose message names the path or port that is in the way. */
const plainErrors = ['EACCES', 'EADDRINUSE', 'EEXIST', 'ENOTDIR', 'EPERM', 'EROFS']

/**
 * Tells what went wrong: what the person can mend in a sentence, anything else whole.
 * @param {unknown} reason
 */
export function tell(reason) {
  const error = reason instanceof Error ? reason : new Error(String(reason))
  const code = 'code' in error ? String(error.code) : ''
  if (code === 'ENOSPC') console.error('\nThe disk is full: make room and start again.')
  else if (error instanceof Obstacle || plainErrors.includes(code))
    console.error(`\n${error.message}`)
  else console.error(error)
}
