import { useEffect, useEffectEvent } from 'react'
import { exhaustMap, filter } from 'rxjs'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { LinkStateEvent } from '#app/events/link_state_event.ts'

/**
 * Loads again what has not come, as soon as the phone has found a network: at once where its place
 * is seen, else when it is shown.
 */
export function useReloadOnline(
  isMissing: boolean,
  whenSeen: () => Promise<void> | undefined,
  reload: () => unknown,
): void {
  const waitForPlace = useEffectEvent(async () => whenSeen())
  const load = useEffectEvent(() => void reload())
  useEffect(() => {
    if (!isMissing) return
    const returns = eventBus.on(LinkStateEvent).pipe(
      filter(({ connected }) => connected),
      exhaustMap(() => waitForPlace()),
    )
    const listening = returns.subscribe(() => load())
    return () => listening.unsubscribe()
  }, [isMissing])
}
