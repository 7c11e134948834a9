/*
 * Checks the event bus's promises: events go to the exact class, arrive after the caller has
 * returned, and reach just those who were subscribed at the time of firing and still are at
 * delivery.
 */
import { expect, test } from 'vitest'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { LinkStateEvent } from '#app/events/link_state_event.ts'
import { UserLoginEvent } from '#app/events/user_login_event.ts'

test('an event reaches the listeners of its class after the caller has returned', async () => {
  // Passes instanceof, but its constructor differs, so listeners of UserLoginEvent must not hear
  // it.
  class GuestLoginEvent extends UserLoginEvent {}
  const heard: unknown[] = []
  // Fired before anyone listens; the bus keeps nothing, so this false must not turn up in the
  // results.
  eventBus.fire(new UserLoginEvent(false))
  const listening = eventBus.on(UserLoginEvent).subscribe(({ isLogin }) => heard.push(isLogin))
  eventBus.on(LinkStateEvent).subscribe((event) => heard.push(event))

  eventBus.fire(new UserLoginEvent(true))
  eventBus.fire(new GuestLoginEvent(true))
  // Subscribes after the firing but before the delivery, and must still miss the events above.
  eventBus.on(UserLoginEvent).subscribe(() => heard.push('too late'))
  expect(heard).toEqual([])
  await Promise.resolve()
  expect(heard).toEqual([true])

  eventBus.fire(new UserLoginEvent(true))
  // Unsubscribing drops a delivery that is already scheduled, so this event reaches just the later
  // listener.
  listening.unsubscribe()
  await Promise.resolve()
  expect(heard).toEqual([true, 'too late'])
})
