/** Gives a view the events of a stream. */

import { useLayoutEffect, useState } from 'react'
import type { Observable } from 'rxjs'

/**
 * Nothing on the first render, also where the stream has a value already; then the latest event.
 * Each event renders the view, also when the same object comes again.
 */
export function useStream<T>(stream: Observable<T>): T | undefined {
  const [latest, setLatest] = useState<{ stream: Observable<T>; value: T }>()
  useLayoutEffect(() => {
    const subscription = stream.subscribe((value) => setLatest({ stream, value }))
    return () => subscription.unsubscribe()
  }, [stream])
  return latest?.stream === stream ? latest.value : undefined
}
