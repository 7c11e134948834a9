/** Fetches single resource files, such as effects, through the host. */

import { createRpcClient } from '#packages/plumo_grpcx/index.ts'
import { ResourceDownloadChannel } from '#proto/gen/download_pb.js'

export const downloadChannelApi = createRpcClient(ResourceDownloadChannel)
