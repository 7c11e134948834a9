/** Other apps take a shared video from a folder. */

import type { DeviceService } from '#host/device/device_context.ts'
import { addCopy } from '#host/device/native/add_copy.ts'
import { serveBridge } from '#host/serve_bridge.ts'
import { directories } from '#platform/files.ts'

export const serveShare: DeviceService = ({ roots }, link) => {
  serveBridge('plumo_share', link, {
    async shareVideo(path) {
      await addCopy(path as string, `${directories.external}/shared`, roots)
    },
  })
}
