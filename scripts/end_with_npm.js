/**
 * Imported by the commands that README names: they end with the npm that has started them, however
 * that ended. A shell stands between them, which passes on no signals.
 */

import { existsSync, readFileSync } from 'node:fs'

const milliseconds = 500

if (process.env.npm_lifecycle_event) {
  const watched = [process.ppid, ...parentOfShell(process.ppid)]
  const watch = setInterval(() => {
    if (watched.every(isRunning)) return
    clearInterval(watch)
    // As the signal would have done, which the shell has not passed on.
    if (!process.emit('SIGTERM', 'SIGTERM')) process.exit(1)
  }, milliseconds).unref()
}

/**
 * On Linux the shell may outlive npm. On Macs it gives way to the command, on Windows it ends too.
 * @param {number} pid
 */
function parentOfShell(pid) {
  const file = `/proc/${pid}/stat`
  if (!existsSync(file)) return []
  const [, name = '', parent] = /\((.+)\) . (\d+)/.exec(readFileSync(file, 'utf8')) ?? []
  return name.endsWith('sh') ? [Number(parent)] : []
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
