/** Stamps and signs every call, so that the server can tell the app from others. */

import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import * as QLog from '#app/utils/q_log.ts'
import { fullUrl, type HttpCall, type HttpInterceptor } from '#packages/plumo_network/index.ts'

export const signInterceptor: HttpInterceptor = {
  async onRequest(call) {
    call.query.set('qtimestamp', String(Date.now()))
    call.headers.set('qsignver', '1.0')
    call.headers.set('qsign', await signatureOf(signingInput(call)))
    return undefined
  },
}

/** The parameters sorted by name, then the body as it is sent. */
function signingInput(call: HttpCall): string {
  const parameters = new Map(fullUrl(call).searchParams)
  const pairs = [...parameters.keys()].sort().map((name) => `${name}=${parameters.get(name)}`)
  if (call.body !== null) pairs.push(`json=${call.body}`)
  return pairs.join('&')
}

/** The phone holds the key. Without a signature the call still leaves, and the server decides. */
async function signatureOf(input: string): Promise<string> {
  try {
    return (await platformApiChannelApi.cairnSign({ input })).sign
  } catch (error) {
    QLog.e(`make sign failed, ${error}`, 'SignInterceptor')
    return ''
  }
}
