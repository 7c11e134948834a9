/** Checks the permission of each call to the web server. */

import type { PinCheck } from '#packages/q_debug_tools/src/webserver/pin_and_token.ts'
import type { IncomingRequest } from '#platform/sockets.ts'

/** `open`: the call needs no PIN. */
export type Access = 'granted' | 'open' | 'refused' | 'locked'

export interface Keys {
  readonly pinCheck: PinCheck
  readonly token: string
}

/**
 * The path must be the one by which routes are matched, so that no other spelling gets past this
 * check.
 */
export function accessFor(request: IncomingRequest, url: URL, { pinCheck, token }: Keys): Access {
  const path = url.pathname.slice(1)
  if (!/^(api|ws)/.test(path)) return 'open'
  // The page looks for its phone at other ports, and so from another origin.
  if (path === 'api/pin/check/phone') return 'open'
  const isFromPage = comesFromPage(request)
  if (path.startsWith('api/pin/check')) return isFromPage ? 'open' : 'refused'

  const header = headerOf(request)
  const inAddress = (name: string) => url.searchParams.get(name) ?? undefined
  // Any site can make a browser load an address, in which case the browser may not tell the origin.
  const isPlainGet = ['GET', 'HEAD'].includes(request.method) && !header('upgrade')
  const pin = header('pin') ?? (isPlainGet ? undefined : inAddress('Pin')) ?? ''
  // Browsers with the token have already given the PIN, and must not be locked out by attackers.
  const isKnown = (header('token') ?? inAddress('Token')) === token
  if (isKnown && (request.method === 'GET' || pin === pinCheck.pin)) return 'granted'
  return isFromPage ? pinCheck.check(pin) : 'refused'
}

/**
 * IP addresses and names that only exist in the local network, which other sites cannot register.
 */
const ownHost = /^(?:[\w-]+(?:\.local)?|[\d.]+|\[[\da-f:.]+\])(?::\d+)?$/i

/**
 * Refuses PINs from other sites, which could guess them or lock the testers out. Programs other
 * than browsers are allowed.
 */
function comesFromPage(request: IncomingRequest): boolean {
  const header = headerOf(request)
  const [host = '', origin] = [header('host'), header('origin')]
  return ownHost.test(host) && (origin === undefined || origin === `http://${host}`)
}

/** Reads the phone's message, since a standard `Request` hides some headers in a browser. */
const headerOf =
  ({ headers }: IncomingRequest) =>
  (name: string): string | undefined =>
    headers.find(([each]) => each.toLowerCase() === name)?.[1]
