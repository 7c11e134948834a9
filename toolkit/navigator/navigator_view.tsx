/**
 * Shows a navigator's routes, one over the other. Covered pages stay mounted, out of sight and out
 * of reach; a route that has left the stack unmounts when it is out of sight.
 */

import { useLayoutEffect, useState } from 'react'
import type { Navigator, Route } from '#toolkit/navigator/navigator.ts'
import { type Phase, RouteView } from '#toolkit/navigator/route_view.tsx'

interface ShownRoute {
  readonly route: Route
  readonly phase: Phase
}

/** Debug tools look through them. */
export const shownNavigators = new Set<Navigator>()

export function NavigatorView({ navigator }: { navigator: Navigator }) {
  const [shown, setShown] = useState<readonly ShownRoute[]>([])
  useLayoutEffect(() => {
    const onRoutes = (stack: readonly Route[]) => setShown((before) => followStack(before, stack))
    onRoutes(navigator.routes.value)
    shownNavigators.add(navigator)
    const stopFollowing = navigator.routes.listen(onRoutes)
    return () => {
      stopFollowing()
      shownNavigators.delete(navigator)
    }
  }, [navigator])

  return shown.map(({ route, phase }, index) => {
    const above = shown.slice(index + 1)
    const staying = above.filter((other) => other.phase !== 'leaving')
    const isStaying = phase !== 'leaving'
    return (
      <RouteView
        key={route.id}
        navigator={navigator}
        route={route}
        phase={phase}
        isCovered={above.some((other) => other.route.opaque && other.phase === 'standing')}
        isCurrent={isStaying && staying.length === 0}
        isTop={isStaying && staying.every((other) => other.route.kind === 'popup')}
        isVisible={isStaying && !staying.some((other) => other.route.opaque)}
        movesOut={!isStaying && !above.some((other) => other.route.opaque)}
        onPhase={(next) => setShown((before) => withPhase(before, route, next))}
        onLeft={() => setShown((before) => before.filter((other) => other.route !== route))}
      />
    )
  })
}

/** The first routes appear without an animation; later ones move in. */
function followStack(
  before: readonly ShownRoute[],
  stack: readonly Route[],
): readonly ShownRoute[] {
  const kept = before.map(
    (each): ShownRoute => (stack.includes(each.route) ? each : { ...each, phase: 'leaving' }),
  )
  const phase = before.length > 0 ? 'moving' : 'standing'
  const added = stack
    .filter((route) => !before.some((each) => each.route === route))
    .map((route): ShownRoute => ({ route, phase }))
  return withoutUnseen([...kept, ...added])
}

const withPhase = (before: readonly ShownRoute[], route: Route, phase: Phase) =>
  withoutUnseen(
    before.map((each) =>
      each.route === route && each.phase !== 'leaving' ? { route, phase } : each,
    ),
  )

/** Drops leaving routes below an opaque one that stands still: nobody sees them leave. */
const withoutUnseen = (shown: readonly ShownRoute[]) =>
  shown.filter(
    ({ phase }, index) =>
      phase !== 'leaving' ||
      !shown.slice(index + 1).some((above) => above.route.opaque && above.phase !== 'moving'),
  )
