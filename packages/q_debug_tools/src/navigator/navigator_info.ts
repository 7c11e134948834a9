/** Describes the open pages: the app's navigators, their routes, and nested navigators. */

import type { NavigatorInfo, RouteInfo } from '#packages/q_debug_tools/contract.ts'
import { debuggedApp } from '#packages/q_debug_tools/src/debugged_app.ts'
import type { Navigator, Route } from '#toolkit/navigator/navigator.ts'
import { shownNavigators } from '#toolkit/navigator/navigator_view.tsx'
import { overlays, type ShownOverlay } from '#toolkit/overlays.tsx'

/** Dialogs are overlays, and lie over all pages of the outermost navigator. */
type AnyRoute = Route | ShownOverlay

/** The outermost navigator; null if the app shows none. */
export async function readNavigators(): Promise<NavigatorInfo | null> {
  const { root } = await debuggedApp
  const [outermost] = navigatorsIn(null)
  return outermost ? describe(outermost, root.getBoundingClientRect()) : null
}

/**
 * Closes the route and all above it, except the bottom one, without which the app would be empty.
 * False if there is no such route.
 */
export function closeRoute(name: string): boolean {
  for (const navigator of shownNavigators) {
    const routes = routesOf(navigator)
    const index = routes.findIndex((route) => routeName(route) === name)
    if (index < 0) continue
    for (const route of routes.slice(index).reverse()) {
      if ('close' in route) route.close()
      else navigator.close(route)
    }
    return true
  }
  return false
}

function describe(navigator: Navigator, screen: DOMRect): NavigatorInfo {
  const routes = routesOf(navigator).map((route, index, { length }): RouteInfo => {
    const box = route.element?.getBoundingClientRect()
    return {
      name: routeName(route),
      settings: settingsText(route),
      top: box ? box.top - screen.top : 0,
      left: box ? box.left - screen.left : 0,
      width: box?.width ?? 0,
      height: box?.height ?? 0,
      isCurrent: index === length - 1,
      childNavigators: navigatorsIn(route).map((inner) => describe(inner, screen)),
    }
  })
  return { name: `Navigator#${shortHash(navigator)}`, routes }
}

/** From bottom to top. */
const routesOf = (navigator: Navigator): readonly AnyRoute[] => [
  ...navigator.routes.value,
  ...(routeAround(navigator) ? [] : overlays.dialogs),
]

/** The navigators directly within a route or, without one, outside of all routes. */
function navigatorsIn(outer: AnyRoute | null): Navigator[] {
  return [...shownNavigators].filter((navigator) => routeAround(navigator) === outer)
}

function routeAround(navigator: Navigator): AnyRoute | null {
  const inner = navigator.routes.value.find(({ element }) => element)?.element
  const around = [...shownNavigators]
    .filter((other) => other !== navigator)
    .flatMap((other): readonly AnyRoute[] => other.routes.value)
    .concat(overlays.dialogs)
    .filter(({ element }) => inner && element?.contains(inner))
  // The innermost of nested routes.
  return (
    around.find((route) => around.every(({ element }) => element?.contains(route.element))) ?? null
  )
}

const routeName = (route: AnyRoute) => `ModalRoute#${shortHash(route)}`

/** Only names and plain values of arguments are included, since these may hold whole projects. */
function settingsText(route: AnyRoute): string | null {
  if ('close' in route) {
    const label = route.element
      ?.querySelector('[aria-label]:not(button)')
      ?.getAttribute('aria-label')
    return label ? `Dialog("${label}")` : null
  }
  const given = Object.entries(route.arguments ?? {}).map(([name, value]) => {
    const isPlain =
      value === null || ['string', 'number', 'bigint', 'boolean'].includes(typeof value)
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
