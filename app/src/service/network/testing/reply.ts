/** Replies that no sample of the server would give. */

import { vi } from 'vitest'
import { HttpManager, NetworkResponse } from '#packages/plumo_network/index.ts'

/** The next calls get this reply; null stands for a server that cannot be reached. */
export function replyWith(map: Readonly<Record<string, unknown>> | null): void {
  const response = new NetworkResponse({
    code: map ? 200 : -1,
    message: String(map?.error_msg ?? '网络异常'),
    map,
    resultCode: map ? Number(map.result) : -1,
    isError: !map,
    data: map?.data ?? null,
  })
  vi.spyOn(HttpManager.instance, 'request').mockResolvedValue(response)
}
