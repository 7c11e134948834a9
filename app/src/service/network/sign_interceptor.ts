/** Adds a time stamp and a signature to every call, by which the server recognises the app. */

import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import * as QLog from '#app/utils/q_log.ts'
import { fullUrl, type HttpInterceptor } from '#packages/plumo_network/index.ts'
import type { HttpRequest } from '#platform/http.ts'

export const signInterceptor: HttpInterceptor = {
  async onRequest(call) {
    call.query.set('qtimestamp', String(Date.now()))
    call.headers.set('qsignver', '1.0')
    call.headers.set(signatureHeader, await signatureOf(fullUrl(call), call.body))
    return undefined
  },
}

const signatureHeader = 'qsign'

/** Renews the signature of a request that was changed after signing, if it had one. */
export async function signAnew(request: HttpRequest): Promise<HttpRequest> {
  const { url, headers = [], body } = request
  const others = headers.filter(([name]) => name.toLowerCase() !== signatureHeader)
  if (others.length === headers.length) return request
  const signature = await signatureOf(new URL(url), body ? new TextDecoder().decode(body) : null)
  return { ...request, headers: [...others, [signatureHeader, signature]] }
}

/** The parameters sorted by name, then the body as it is sent. */
function signingInput({ searchParams }: URL, body: string | null): string {
  const parameters = new Map(searchParams)
  const pairs = [...parameters.keys()].sort().map((name) => `${name}=${parameters.get(name)}`)
  if (body !== null) pairs.push(`json=${body}`)
  return pairs.join('&')
}

/** The phone holds the key. If it fails, the call leaves without a signature. */
async function signatureOf(url: URL, body: string | null): Promise<string> {
  try {
    return (await platformApiChannelApi.cairnSign({ input: signingInput(url, body) })).sign
  } catch (error) {
    QLog.e(`make sign failed, ${error}`, 'SignInterceptor')
    return ''
  }
}
