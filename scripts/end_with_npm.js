/**
 * Imported by the commands that README names: they end with the npm that has started them, however
 * that ended. A shell stands between them, which passes on no signals.
 */

import { existsSync, readFileSync } from 'node:fs'

const milliseconds = 500

if (process.env.npm_lifecycle_event) {
  endWith(process.ppid)
  // On Linux the shell may outlive npm. On Macs it gives way to the command, on Windows it ends too.
  const parent = `/proc/${process.ppid}/stat`
  const [, name = '', npm] = existsSync(parent)
    ? (/\((.+)\) . (\d+)/.exec(readFileSync(parent, 'utf8')) ?? [])
    : []
  if (name.endsWith('sh')) endWith(Number(npm))
}

/** @param {number} pid */
function endWith(pid) {
  const watch = setInterval(() => {
    if (isRunning(pid)) return
    clearInterval(watch)
    // As the signal would have done, which the shell has not passed on.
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
