/** Sizes and thumbnails of picked media. */

import type { RpcService } from '#platform/rpc.ts'

export const imageServices: readonly RpcService[] = []
