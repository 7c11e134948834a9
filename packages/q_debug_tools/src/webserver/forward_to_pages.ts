/**
 * A reverse proxy for the files of the browser's page, which are on the product's static server.
 */

import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { sendThroughHost } from '#platform/http.ts'

const folder = '/udata/pkg/BQ-PLUMO/debug_tools_web/v1.0.0'
const secrets = ['pin', 'token']
/** Hop-by-hop headers, and those of an encoding that the phone's client has already decoded. */
const ownHeaders = [
  'connection',
  'content-encoding',
  'content-length',
  'host',
  'keep-alive',
  'transfer-encoding',
]

export async function forwardToPages(request: Request, origin: string): Promise<Response> {
  const { pathname, searchParams } = new URL(request.url)
  debugPrint(`proxy request >>>>> ${pathname.slice(1)}`)
  for (const name of [...searchParams.keys()]) {
    if (secrets.includes(name.toLowerCase())) searchParams.delete(name)
  }
  const query = searchParams.size ? `?${searchParams}` : ''
  const { status, headers, body } = await sendThroughHost({
    method: request.method,
    url: `${origin}${folder}${pathname}${query}`,
    headers: [...request.headers].filter(([name]) => ![...secrets, ...ownHeaders].includes(name)),
  })
  const passedOn = headers
    .filter(([name]) => !ownHeaders.includes(name.toLowerCase()))
    .map(([name, value]): [string, string] => [name, value])
  return new Response(body.length ? new Uint8Array(body) : null, {
    status,
    // Against clickjacking, since the page knows the PIN.
    headers: [...passedOn, ['content-security-policy', "frame-ancestors 'none'"]],
  })
}
