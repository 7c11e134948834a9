/** Sizes and thumbnails of picked media. */

import { probeSize } from '#host/engine/media/media_probe.ts'
import { drawStill } from '#host/engine/media/stills.ts'
import { type RpcService, rpcService } from '#platform/rpc.ts'
import { ImageChannel, PhotoPickChannel } from '#proto/gen/media_pb.js'

/**
 * Sizes are given as displayed: a photo stored as 4000 by 3000 with orientation 6 is answered as
 * 3000 by 4000.
 */
export const imageServices: readonly RpcService[] = [
  rpcService(ImageChannel, { getImageSize: ({ path }) => probeSize(path) }),
  rpcService(PhotoPickChannel, {
    /** Films are asked for too. */
    async getPhotoThumbnail({ photoPath, width, height }) {
      // Only films need a time: second 0 makes the opening picture their thumbnail.
      const box = { width, height, fit: 'whole' } as const
      return { thumbnailData: await drawStill({ path: photoPath, seconds: 0, ...box }) }
    },
  }),
]
