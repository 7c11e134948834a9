/** For promises that are not awaited: their failures are logged instead of getting lost. */

export type FailureLog = (what: string, error: unknown) => void

let log: FailureLog = (what, error) => console.error(`${what} failed:`, error)

/** The app says once where failures go. */
export function logFailuresWith(sink: FailureLog): void {
  log = sink
}

export function unawaited(promise: Promise<unknown>, what: string): void {
  promise.catch((error) => log(what, error))
}
