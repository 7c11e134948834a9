import { useEffect, useEffectEvent } from 'react'
import { exhaustMap, filter, merge } from 'rxjs'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { LinkStateEvent } from '#app/events/link_state_event.ts'
import { UserLoginEvent } from '#app/events/user_login_event.ts'

/**
 * Repeats a failed load as soon as the phone has found a network or a user has logged in. A hidden
 * view waits until it is shown.
 */
export function useLoadAgain(
  isMissing: boolean,
  whenSeen: () => Promise<void> | undefined,
  load: () => unknown,
): void {
  const waitForPlace = useEffectEvent(async () => whenSeen())
  const loadNow = useEffectEvent(() => void load())
  useEffect(() => {
    if (!isMissing) return
    const chances = merge(
      eventBus.on(LinkStateEvent).pipe(filter(({ connected }) => connected)),
      eventBus.on(UserLoginEvent).pipe(filter(({ isLogin }) => isLogin)),
    )
    const listening = chances.pipe(exhaustMap(() => waitForPlace())).subscribe(() => loadNow())
    return () => listening.unsubscribe()
  }, [isMissing])
}
