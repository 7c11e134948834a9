/** An interval that keeps its pace in a hidden page, whose own timers browsers slow down. */

/** Returns what ends it. */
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
