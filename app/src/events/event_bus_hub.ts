/** The event bus, on which screens and stores announce events that concern the whole app. */

import { asapScheduler, filter, type Observable, observeOn, Subject } from 'rxjs'

const events = new Subject<object>()

export const eventBus = {
  /** Calls the present listeners, after the caller has returned. */
  fire(event: object): void {
    events.next(event)
  },

  /** The events of exactly this class. */
  on<T extends object>(kind: { readonly prototype: T }): Observable<T> {
    return events.pipe(
      filter((event): event is T => event.constructor === kind),
      observeOn(asapScheduler),
    )
  },
}
