/**
 * A value with listeners: what stores publish and views show. The value is replaced, never changed
 * in place. What merely happens, and is no value, is an event stream of RxJS.
 */

import { useSyncExternalStore } from 'react'

export class Notifier<T> {
  private readonly listeners = new Set<(value: T) => void>()

  constructor(private current: T) {}

  get value(): T {
    return this.current
  }

  set value(next: T) {
    if (Object.is(next, this.current)) return
    this.current = next
    // Listeners that are added during a notification get the next one.
    for (const listener of [...this.listeners]) {
      if (!this.listeners.has(listener)) continue
      try {
        listener(this.current)
      } catch (error) {
        reportError(error)
      }
    }
  }

  /** Returns what ends the listening. */
  readonly listen = (listener: (value: T) => void): (() => void) => {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }
}

export function useNotifier<T>(notifier: Notifier<T>): T {
  return useSyncExternalStore(notifier.listen, () => notifier.value)
}
