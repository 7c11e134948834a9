/** For promises that are not awaited: their failures are logged instead of getting lost. */

export type FailureLog = (what: string, error: unknown) => void

let log: FailureLog = (what, error) => console.error(`${what} failed:`, error)

/** Sets where failures are logged. Called once, at start-up. */
export function logFailuresWith(sink: FailureLog): void {
  log = sink
}

export function unawaited(promise: Promise<unknown>, what: string): void {
  promise.catch((error) => log(what, error))
}
