/** Makes files of the size and length that the app asks for from picked media. */

import type { HostLink } from '#platform/host_link.ts'
import { type RpcService, rpcService } from '#platform/rpc.ts'
import { TransCodeChannel } from '#proto/gen/transcode_pb.js'

export function transcodeService(_link: HostLink): RpcService {
  return rpcService(TransCodeChannel, {})
}
