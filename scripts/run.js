/** Runs other programs for the project's own commands. */

import { spawn } from 'node:child_process'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

/** Something that the person at the keyboard can mend: the message is the one sentence to read. */
export class Obstacle extends Error {}

/** The environment in which the programs of the installed packages are found by their names. */
export const environment = {
  ...process.env,
  PATH: join(root, 'node_modules/.bin') + delimiter + process.env.PATH,
}

const stopSignals = ['SIGINT', 'SIGTERM', 'SIGHUP']

/**
 * Runs a program to its end and gives what it wrote; with `show` it writes to the screen itself.
 * @param {readonly [command: string, ...values: string[]]} program
 * @param {{ show?: boolean, settings?: Record<string, string> }} [options]
 * @returns {Promise<{ succeeded: boolean, output: string }>}
 */
export function run([command, ...values], { show = false, settings = {} } = {}) {
  return new Promise((resolve) => {
    // Ends the whole group: a compiler or browser that went on would disturb the next command.
    const stop = () => {
      child.on('close', () => process.exit(1))
      if (child.pid) process.kill(-child.pid)
    }
    // Before the program runs: who stops this command as soon as it says something, stops both.
    for (const signal of stopSignals) process.once(signal, stop)
    const child = spawn(command, values, {
      cwd: root,
      env: { ...environment, ...settings },
      stdio: show ? 'inherit' : ['ignore', 'pipe', 'pipe'],
      detached: true,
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
