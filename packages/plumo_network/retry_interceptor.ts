/** Retries calls that found no connection, or lost it where a second time does no harm. */

import { defer, delay, filter, firstValueFrom, fromEvent, map, merge, takeUntil, timer } from 'rxjs'
import type {
  HttpCall,
  HttpInterceptor,
  NetworkReply,
} from '#packages/plumo_network/interceptor.ts'
import { type Connection, connectionChanges, currentConnection } from '#platform/connectivity.ts'

const mostRetries = 3
const pause = 1_000
const longestWait = 15_000

interface Retrier {
  send(call: HttpCall): Promise<NetworkReply>
  /** Whether a stored reply can answer the call instead. */
  hasCopy(call: HttpCall): Promise<boolean>
}

export function retryInterceptor({ send, hasCopy }: Retrier): HttpInterceptor {
  const retries = new WeakMap<HttpCall, number>()
  return {
    async onFailure({ kind, hasLeft }, call) {
      const done = retries.get(call) ?? 0
      if (kind !== 'socket' || done === mostRetries) return undefined
      // The server may have done what it was asked, and only its reply was lost.
      if (hasLeft && call.request && !call.request.repeatable) return undefined
      const failsOffline = call.request?.failsOffline || (await hasCopy(call))
      if (failsOffline && (await currentConnection()) === 'none') return undefined
      if (!(await isWorthAnotherTry(call.signal))) return undefined
      retries.set(call, done + 1)
      return send(call)
    },
  }
}

/** Waits for the network while the phone has none, else only for a moment. */
function isWorthAnotherTry(signal: AbortSignal): Promise<boolean> {
  const isConnected = (connection: Connection) => connection !== 'none'
  const back = connectionChanges.pipe(filter(isConnected))
  const there = defer(currentConnection).pipe(filter(isConnected), delay(pause))
  // A cancelled call goes on at once too, and fails as such.
  const cancelled = fromEvent(signal, 'abort')
  return firstValueFrom(
    merge(back, there, cancelled).pipe(
      map(() => true),
      takeUntil(timer(longestWait)),
    ),
    { defaultValue: false },
  )
}
