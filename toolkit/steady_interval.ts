/** An interval that ticks in a worker, since browsers throttle the timers of hidden pages. */

/** Returns the function that ends it. */
export function steadyInterval(tick: () => void, milliseconds: number): () => void {
  if (typeof Worker === 'undefined') {
    const timer = setInterval(tick, milliseconds)
    return () => clearInterval(timer)
  }
  const worker = new Worker(new URL('./steady_interval_worker.ts', import.meta.url), {
    type: 'module',
  })
  worker.onmessage = tick
  worker.postMessage(milliseconds)
  return () => worker.terminate()
}
