/** Reports how long the server takes, and every failure on the way to it. */

import { businessForUri } from '#packages/plumo_network/business_names.ts'
import { failureText } from '#packages/plumo_network/failure_text.ts'
import {
  type HttpCall,
  type HttpInterceptor,
  isApiReply,
} from '#packages/plumo_network/interceptor.ts'

export interface NetworkLogger {
  quickAddCustomStatEvent(sdkName: string, key: string, values: object): void
}

const sdkName = 'plumo_network'
const platform = 'vela_network'

export function networkStatistics(logger: NetworkLogger): HttpInterceptor {
  // Held weakly by call, so a call that ends without a reply needs no clean-up here.
  const startTimes = new WeakMap<HttpCall, number>()
  return {
    async onRequest(call) {
      // A call without a request gets no start time, and `onReply` then reports nothing for it. If
      // the same call comes by again, the new time replaces the earlier one.
      if (call.request) startTimes.set(call, performance.now())
      return undefined
    },
    async onReply(reply, call) {
      const startTime = startTimes.get(call)
      if (startTime === undefined || !isApiReply(reply)) return
      const time = Math.floor(performance.now() - startTime)
      // Times are rounded down to whole milliseconds: a reply after 0.8 ms counts as 0 and is left
      // out.
      if (time === 0) return
      logger.quickAddCustomStatEvent(sdkName, 'plumo_network_statistics', {
        uri: call.url,
        time: `${time}ms`,
        source: reply.source,
        business: businessForUri(call.url),
        platform,
      })
    },
    async onFailure(failure) {
      const text = failureText(failure)
      console.warn(`***PLUOM错误处理拦截器***: ${text}`)
      logger.quickAddCustomStatEvent(sdkName, 'plumo_network_exception', {
        en: text,
        em: failure.message,
        code: failure.kind,
        platform,
      })
      // Only reports: `recover` in `sendCall` hands the same failure on to the next interceptor.
      return undefined
    },
  }
}
