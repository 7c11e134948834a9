/** Answers requests from copies of earlier replies, where the request allows it. */

import { successResult } from '#packages/plumo_network/http_model.ts'
import {
  type HttpCall,
  type HttpInterceptor,
  isApiReply,
  mapIn,
  type NetworkFailure,
  type NetworkReply,
} from '#packages/plumo_network/interceptor.ts'
import type { QCacheModel } from '#packages/plumo_network/q_cache_model.ts'
import { QMemoryCache } from '#packages/plumo_network/q_memory_cache.ts'
import { QStorageCache } from '#packages/plumo_network/q_storage_cache.ts'
import { connectionChanges } from '#platform/connectivity.ts'
import { md5Hex } from '#toolkit/md5_hex.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export class QCacheManager implements HttpInterceptor {
  private memory = new QMemoryCache()
  /** The memory at the time of the request: a late reply does not get into a newer one. */
  private readonly memories = new WeakMap<HttpCall, QMemoryCache>()
  private readonly storage = new QStorageCache()

  /** Called once. Without a network a copy only stands in for the failure, however young it is. */
  followNetwork(): void {
    const following = connectionChanges.forEach((connection) => {
      if (connection === 'none') this.forgetMemory()
    })
    unawaited(following, 'following the network')
  }

  async onRequest(call: HttpCall): Promise<NetworkReply | undefined> {
    if (!call.request?.cacheOptions?.memoryEnable) return undefined
    this.memories.set(call, this.memory)
    const copy = this.memory.get(keyOf(call))
    return copy && replyFrom(copy, 'memory_cache', call)
  }

  /** Called with what the server has sent, once it could be read: a broken reply replaces no copy. */
  keep(reply: NetworkReply, call: HttpCall): void {
    const { memoryEnable, storageEnable, keptFor } = call.request?.cacheOptions ?? {}
    if (!isWorthKeeping(reply)) return
    const { 'set-cookie': _, ...headers } = Object.fromEntries(
      [...reply.headers].map(([name, value]) => [name, [value]]),
    )
    const key = keyOf(call)
    const copy = { data: reply.body, statusCode: reply.status, headers }
    if (memoryEnable) this.memories.get(call)?.set(key, copy)
    // The reply need not wait for it, nor fail with it.
    if (storageEnable || keptFor) {
      unawaited(this.storage.set(key, copy), 'storing the copy of a reply')
    }
  }

  async onFailure(failure: NetworkFailure, call: HttpCall): Promise<NetworkReply | undefined> {
    if (failure.kind === 'cancelled' || !isCached(call)) return undefined
    const copy = await this.stored(call)
    return copy && { ...replyFrom(copy, 'db_cache', call), standsInFor: failure }
  }

  /** Whether a failure of the call would be answered from a copy. */
  async hasCopy(call: HttpCall): Promise<boolean> {
    return isCached(call) && (await this.stored(call)) !== undefined
  }

  /** The copy that outlived the last start, if there is one. */
  async storedReply(call: HttpCall): Promise<NetworkReply | undefined> {
    const copy = await this.stored(call)
    return copy && replyFrom(copy, 'db_cache', call)
  }

  /** The next requests go to the server, however young the copies of earlier replies are. */
  forgetMemory(): void {
    this.memory = new QMemoryCache()
  }

  async clearCache(): Promise<void> {
    this.forgetMemory()
    await this.storage.clear()
  }

  /** A store that fails counts as one without a copy. */
  private async stored(call: HttpCall): Promise<QCacheModel | undefined> {
    const looking = this.storage.get(keyOf(call))
    unawaited(looking, 'looking for the copy of a reply')
    return looking.catch(() => undefined)
  }
}

/** The same fields sent to the same place share a copy, unless they have different owners. */
function keyOf({ url, body, request }: HttpCall): string {
  const { keptFor } = request?.cacheOptions ?? {}
  const owner = keptFor ? `/${keptFor}` : ''
  return md5Hex(`${url}/${body}${owner}`).toUpperCase()
}

/** Whether a copy can answer it. */
function isCached({ request }: HttpCall): boolean {
  const { memoryEnable, storageEnable } = request?.cacheOptions ?? {}
  return Boolean(memoryEnable || storageEnable)
}

function isWorthKeeping(reply: NetworkReply): boolean {
  const { source, status, map } = reply
  const isGood = status >= 200 && status < 300 && map.result === successResult
  return source === 'remote' && isGood && isApiReply(reply)
}

function replyFrom(
  { data, statusCode, headers }: QCacheModel,
  source: NetworkReply['source'],
  { url }: HttpCall,
): NetworkReply {
  return {
    url,
    status: statusCode,
    statusText: '',
    headers: new Headers(
      Object.entries(headers).flatMap(([name, values]) => values.map((value) => [name, value])),
    ),
    body: data,
    map: mapIn(data),
    source,
  }
}
