/**
 * The one service of the host that the app needs from its first moment. The others, in channels.ts,
 * bring the messages of the whole editor with them.
 */

import { createRpcClient } from '#packages/plumo_grpcx/index.ts'
import { PlatformApiChannel } from '#proto/gen/platform_api_pb.js'

export const platformApiChannelApi = createRpcClient(PlatformApiChannel)
