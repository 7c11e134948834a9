/** Decides who may call the web server. */

import type { PinCheck } from '#packages/q_debug_tools/src/webserver/pin_and_token.ts'
import type { IncomingRequest } from '#platform/sockets.ts'

/** Calls that need no PIN are open to everybody. */
export type Access = 'granted' | 'open' | 'refused' | 'locked'

export interface Keys {
  readonly pinCheck: PinCheck
  readonly token: string
}

/** The path is the one that the routes are matched with: no other spelling gets past this. */
export function accessFor(request: IncomingRequest, url: URL, { pinCheck, token }: Keys): Access {
  const path = url.pathname.slice(1)
  if (!/^(api|ws)/.test(path)) return 'open'
  const isFromPage = comesFromPage(request)
  if (path.startsWith('api/pin/check')) return isFromPage ? 'open' : 'refused'

  const header = headerOf(request)
  const inAddress = (name: string) => url.searchParams.get(name) ?? undefined
  // Any site can make a browser get an address, and only then the browser does not tell which.
  const isPlainGet = ['GET', 'HEAD'].includes(request.method) && !header('upgrade')
  const pin = header('pin') ?? (isPlainGet ? undefined : inAddress('Pin')) ?? ''
  // Whoever has the token has given the PIN before, and is not locked out with attackers.
  const isKnown = (header('token') ?? inAddress('Token')) === token
  if (isKnown && (request.method === 'GET' || pin === pinCheck.pin)) return 'granted'
  return isFromPage ? pinCheck.check(pin) : 'refused'
}

/** An address, or a name that only this network knows: no other site can make its own lead here. */
const ownHost = /^(?:[\w-]+(?:\.local)?|[\d.]+|\[[\da-f:.]+\])(?::\d+)?$/i

/** Other sites could try out PINs, and lock the testers out. Programs that are no browser may ask. */
function comesFromPage(request: IncomingRequest): boolean {
  const header = headerOf(request)
  const [host = '', origin] = [header('host'), header('origin')]
  return ownHost.test(host) && (origin === undefined || origin === `http://${host}`)
}

/** Read from the phone's message: a standard request hides some headers in a browser. */
const headerOf =
  ({ headers }: IncomingRequest) =>
  (name: string): string | undefined =>
    headers.find(([each]) => each.toLowerCase() === name)?.[1]
