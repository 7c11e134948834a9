/** Other apps take a shared video from a folder. */

import type { DeviceService } from '#host/device/device_context.ts'
import { addCopy } from '#host/device/native/add_copy.ts'
import { serveBridge } from '#platform/bridge.ts'
import { directories } from '#platform/files.ts'
import { shareChannel } from '#platform/share.ts'

export const serveShare: DeviceService = ({ roots }, link) => {
  serveBridge(shareChannel, link, {
    async shareVideo(path) {
      await addCopy(path, `${directories.external}/shared`, roots)
    },
  })
}
