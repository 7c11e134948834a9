/**
 * An observable value: what stores publish and views show. The value is replaced, never mutated.
 * Events, which have no current value, are RxJS streams.
 */

import { useSyncExternalStore } from 'react'

export class Notifier<T> {
  private readonly listeners = new Set<(value: T) => void>()
  private batches = 0

  constructor(private current: T) {}

  get value(): T {
    return this.current
  }

  set value(next: T) {
    if (Object.is(next, this.current)) return
    this.current = next
    if (this.batches === 0) this.notify()
  }

  /** However often the value is replaced meanwhile, the listeners are told once, at the end. */
  batch(change: () => void): void {
    const before = this.current
    this.batches++
    try {
      change()
    } finally {
      this.batches--
      if (this.batches === 0 && !Object.is(before, this.current)) this.notify()
    }
  }

  /** Returns the function that removes the listener. */
  readonly listen = (listener: (value: T) => void): (() => void) => {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  private notify(): void {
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
}

export function useNotifier<T>(notifier: Notifier<T>): T {
  return useSyncExternalStore(notifier.listen, () => notifier.value)
}
