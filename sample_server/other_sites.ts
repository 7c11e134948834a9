import type { HonoRequest } from 'hono'

/** Any page that is open in the browser could send requests here. */
export function isFromOtherSite(request: HonoRequest): boolean {
  const { origin } = new URL(request.url)
  return (request.header('origin') ?? origin) !== origin
}
