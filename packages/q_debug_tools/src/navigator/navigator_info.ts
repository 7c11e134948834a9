/** Describes the open pages: the app's navigators, their routes, and nested navigators. */

import type { NavigatorInfo, RouteInfo } from '#packages/q_debug_tools/contract.ts'
import { debuggedApp } from '#packages/q_debug_tools/src/debugged_app.ts'
import type { Navigator, Route } from '#toolkit/navigator/navigator.ts'
import { shownNavigators } from '#toolkit/navigator/navigator_view.tsx'

interface RouteOfNavigator {
  readonly navigator: Navigator
  readonly route: Route
}

/** The outermost navigator; null if the app shows none. */
export async function readNavigators(): Promise<NavigatorInfo | null> {
  const { root } = await debuggedApp
  const [outermost] = navigatorsIn(null)
  return outermost ? describe(outermost, root.getBoundingClientRect()) : null
}

export function findRoute(name: string): RouteOfNavigator | undefined {
  return [...shownNavigators]
    .flatMap((navigator) => navigator.routes.value.map((route) => ({ navigator, route })))
    .find(({ route }) => routeName(route) === name)
}

function describe(navigator: Navigator, screen: DOMRect): NavigatorInfo {
  const routes = navigator.routes.value.map((route): RouteInfo => {
    const box = route.element?.getBoundingClientRect()
    return {
      name: routeName(route),
      settings: settingsText(route),
      top: box ? box.top - screen.top : 0,
      left: box ? box.left - screen.left : 0,
      width: box?.width ?? 0,
      height: box?.height ?? 0,
      isCurrent: route === navigator.top,
      childNavigators: navigatorsIn(route).map((inner) => describe(inner, screen)),
    }
  })
  return { name: `Navigator#${shortHash(navigator)}`, routes }
}

/** The navigators directly within a route or, without one, outside of all routes. */
function navigatorsIn(outer: Route | null): Navigator[] {
  return [...shownNavigators].filter((navigator) => routeAround(navigator) === outer)
}

function routeAround(navigator: Navigator): Route | null {
  const inner = navigator.routes.value.find(({ element }) => element)?.element
  const around = [...shownNavigators]
    .filter((other) => other !== navigator)
    .flatMap((other) => other.routes.value)
    .filter(({ element }) => inner && element?.contains(inner))
  // The innermost of nested routes.
  return (
    around.find((route) => around.every(({ element }) => element?.contains(route.element))) ?? null
  )
}

const routeName = (route: Route) => `ModalRoute#${shortHash(route)}`

/** Only names and plain values of arguments are included, since these may hold whole projects. */
function settingsText(route: Route): string {
  const given = Object.entries(route.arguments ?? {}).map(([name, value]) => {
    const isPlain = value === null || ['string', 'number', 'boolean'].includes(typeof value)
    return `${name}: ${isPlain ? value : '…'}`
  })
  return `RouteSettings("${route.name}", {${given.join(', ')}})`
}

const hashes = new WeakMap<object, string>()

/** Five hexadecimal digits that identify the object as long as it exists. */
function shortHash(object: object): string {
  const known = hashes.get(object)
  if (known) return known
  const hash = Math.floor(Math.random() * 0x100000)
    .toString(16)
    .padStart(5, '0')
  hashes.set(object, hash)
  return hash
}
