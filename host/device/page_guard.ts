/**
 * Authenticates the phone's own page by origin, host name and session cookie. The device reads
 * files and sends any request for its clients, and every web page in the browser could connect to
 * its port.
 */

import { randomBytes, timingSafeEqual } from 'node:crypto'

/** Gives the value of a request's header, named in small letters. */
export type ReadHeader = (name: string) => string | undefined

export interface PageGuard {
  /** The cookie that the page is served with and that marks all its requests. */
  pageCookie(header: ReadHeader): string
  hasPageCookie(header: ReadHeader): boolean
}

/** The names of this machine that the phone answers to. */
export const ownNames: readonly string[] = ['localhost', '127.0.0.1', '[::1]']

/** Against DNS rebinding: another site can make its own host name resolve to this machine. */
export function isOwnHost(header: ReadHeader): boolean {
  return ownNames.includes(header('host')?.replace(/:\d+$/, '') ?? '')
}

/** Whether the request comes from the phone's own origin. */
export function isOwnOrigin(header: ReadHeader): boolean {
  const origin = header('origin')
  const site = header('sec-fetch-site') ?? 'none'
  return (
    (origin === undefined || origin === `http://${header('host')}`) &&
    ['same-origin', 'none'].includes(site)
  )
}

export function createPageGuard(): PageGuard {
  const token = randomBytes(32).toString('base64url')
  // Cookies are shared by all ports of a host, so two phones need different names.
  const nameFor = (header: ReadHeader) => `phone_${header('host')?.split(':').at(-1) ?? ''}`
  return {
    pageCookie: (header) => `${nameFor(header)}=${token}; Path=/; HttpOnly; SameSite=Strict`,
    hasPageCookie(header) {
      const start = `${nameFor(header)}=`
      const cookie = header('cookie')
        ?.split('; ')
        .find((entry) => entry.startsWith(start))
      const given = Buffer.from(cookie?.slice(start.length) ?? '')
      const wanted = Buffer.from(token)
      return given.length === wanted.length && timingSafeEqual(given, wanted)
    },
  }
}
