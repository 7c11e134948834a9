import type { HonoRequest, MiddlewareHandler } from 'hono'

/** Any page that is open in the browser could send requests here. */
export function isFromOtherSite(request: HonoRequest): boolean {
  const { origin } = new URL(request.url)
  return (request.header('origin') ?? origin) !== origin
}

/** Against clickjacking. The phone shows pages to the app in frames of its own, and says so itself. */
export const refuseFrames: MiddlewareHandler = async (context, next) => {
  await next()
  context.header('content-security-policy', "frame-ancestors 'none'")
}
