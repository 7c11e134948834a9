/**
 * Imported by the commands that README names: they end with the npm that has started them, however
 * that ended. A shell stands between them, which passes on no signals and may outlive npm.
 */

import { execFile } from 'node:child_process'

const milliseconds = 500

if (process.env.npm_lifecycle_event) {
  const { ppid } = process
  endWith(ppid)
  // Some shells give way to the command: then npm is the parent itself, and whoever has started npm
  // may end. On Windows the shell always ends with npm, and there is no "ps".
  execFile('ps', ['-o', 'ppid=,comm=', '-p', String(ppid)], (_error, output) => {
    const [, npm, isShell] = /(\d+) .*?(sh)?$/.exec(output.trim()) ?? []
    if (isShell) endWith(Number(npm))
  })
}

/** @param {number} pid */
function endWith(pid) {
  const watch = setInterval(() => {
    if (isRunning(pid)) return
    clearInterval(watch)
    // As the signal does that the shell kept to itself.
    if (!process.emit('SIGTERM', 'SIGTERM')) process.exit(1)
  }, milliseconds).unref()
}

/** @param {number} pid */
function isRunning(pid) {
  try {
    return process.kill(pid, 0)
  } catch (error) {
    // Of another user.
    return error instanceof Error && 'code' in error && error.code === 'EPERM'
  }
}
