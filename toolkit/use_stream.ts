/** Gives a view the events of a stream. */

import { useLayoutEffect, useState } from 'react'
import type { Observable } from 'rxjs'

/** A stream that holds its latest value, as a `BehaviorSubject` does. */
export type ValueStream<T> = Observable<T> & { readonly value: T }

/**
 * What the stream holds on the first render, then the latest event. Each event renders the view,
 * also when the same object comes again. A stream that holds nothing gives nothing at first.
 */
export function useStream<T>(stream: ValueStream<T>): T
export function useStream<T>(stream: Observable<T>): T | undefined
export function useStream<T>(stream: Observable<T>): T | undefined {
  const [shown, setShown] = useState(() => heldBy(stream))
  if (shown.stream !== stream) setShown(heldBy(stream))
  useLayoutEffect(() => {
    let isSubscribing = true
    const subscription = stream.subscribe((value) => {
      // The value that is held comes at once, and is on the screen unless it has just changed.
      const maybeShown = isSubscribing
      setShown((shown) => (maybeShown && Object.is(shown.value, value) ? shown : { stream, value }))
    })
    isSubscribing = false
    return () => subscription.unsubscribe()
  }, [stream])
  return shown.value
}

function heldBy<T>(stream: Observable<T> | ValueStream<T>): Shown<T> {
  return { stream, value: 'value' in stream ? stream.value : undefined }
}

interface Shown<T> {
  readonly stream: Observable<T>
  readonly value: T | undefined
}
