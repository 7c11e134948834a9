/** Fakes replies that the sample server never sends. */

import { vi } from 'vitest'
import { HttpManager, NetworkResponse } from '#packages/plumo_network/index.ts'

type Reply = Readonly<Record<string, unknown>>

/** Null stands for an unreachable server. */
export const replyOf = (map: Reply | null) =>
  new NetworkResponse({
    code: map ? 200 : -1,
    message: String(map?.error_msg ?? '网络异常'),
    map,
    resultCode: map ? Number(map.result) : -1,
    isError: !map,
    data: map?.data ?? null,
  })

/** The next calls get this reply. */
export function replyWith(map: Reply | null): void {
  vi.spyOn(HttpManager.instance, 'request').mockResolvedValue(replyOf(map))
}
