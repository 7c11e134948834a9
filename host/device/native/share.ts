/** Other apps take a shared video from a folder. */

import type { DeviceService } from '#host/device/device_context.ts'
import { addCopy } from '#host/device/native/add_copy.ts'
import { pathOfId } from '#host/device/native/album_contract.ts'
import { shareSheetChannel } from '#host/device/native/share_sheet.ts'
import { serveBridge } from '#platform/bridge.ts'
import { directories } from '#platform/files.ts'
import { hostService } from '#platform/host_service.ts'
import { shareChannel } from '#platform/share.ts'

export const serveShare: DeviceService = ({ roots, settings }, link) => {
  const shareSheet = hostService(shareSheetChannel, link)
  serveBridge(shareChannel, link, {
    async shareVideo(video) {
      const path = settings.platform === 'ios' ? pathOfId(video) : video
      const copy = await addCopy(path, `${directories.external}/shared`, roots)
      // The video is shared, whether or not a page can tell so.
      shareSheet.tellReceived(copy).catch(() => {})
    },
  })
}
