/**
 * Content names the server's own files and pages by path, since the port is not known before the
 * server listens; every reply carries whole addresses.
 */

import type { MiddlewareHandler } from 'hono'
import { writeJson } from '#sample_server/json.ts'
import { randomToken } from '#sample_server/tokens.ts'

export type OwnAddress = `own:/${string}`

export const filesFolder = '/udata/pkg/BQ-PLUMO'

export const ownPage = (path: string): OwnAddress => `own:${path as `/${string}`}`
export const ownFile = (name: string): OwnAddress => ownPage(`${filesFolder}/${name}`)

/** The path of an own address, for links on this server's web pages. */
export const pathOf = (address: OwnAddress) => address.slice('own:'.length)

/** The JSON text of a value, with each own address made whole. */
export function jsonWithAddresses(value: unknown, origin: string): string {
  return writeJson(value, (_key, part) =>
    typeof part === 'string' && part.startsWith('own:/')
      ? wholeAddress(pathOf(part as OwnAddress), origin)
      : part,
  )
}

/**
 * A browser opens only six connections to a host, and players keep theirs while they are paused. So
 * videos are served under another host name of this machine (domain sharding), or they would hold
 * up everything else.
 *
 * The addresses of films and sounds expire, and no two replies name the same ones.
 */
function wholeAddress(path: string, origin: string): string {
  if (!/\.(mp4|m4a)$/.test(path)) return origin + path
  const host = path.endsWith('.mp4') ? origin.replace('localhost', '127.0.0.1') : origin
  return `${host}${path}?until=${Date.now() + lifetime}&sign=${randomToken()}`
}

const lifetime = 60 * 60 * 1000

export const refuseExpired: MiddlewareHandler = async ({ req, text }, next) =>
  Number(req.query('until') ?? Infinity) < Date.now()
    ? text('This address has expired.', 403)
    : next()
