/** Lets work that can wait follow what the user waits for, also where that runs in another worker. */

const lock = 'plumo.host/urgent work'

export const workUrgently = <Result>(work: () => Promise<Result>): Promise<Result> =>
  navigator.locks.request(lock, { mode: 'shared' }, work)

export const isUrgentWorkDone = (): Promise<boolean> =>
  navigator.locks.request(lock, { ifAvailable: true }, (free) => free !== null)
