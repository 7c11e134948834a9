/** The services of the product's own host, in addition to those of every phone. */

import type { DeviceService } from '#host/device/device_context.ts'
import { albumService, serveAlbum } from '#host/device/native/album.ts'
import { serveEventLog } from '#host/device/native/event_log.ts'
import { serveLiveRooms } from '#host/device/native/live_rooms.ts'
import { platformApiService } from '#host/device/native/platform_api.ts'
import { serveProbes } from '#host/device/native/probes.ts'
import { effectService, templateService } from '#host/device/native/resource_services.ts'
import { serveShare } from '#host/device/native/share.ts'
import { serveUploads } from '#host/device/native/uploads.ts'
import { serveAppCalls } from '#platform/rpc.ts'

/**
 * Connects one phone's link to its native services. Four are handed to a single RPC call as a
 * list, while the functions in the second list attach themselves to the link. All are built from
 * the same context, which is how they share settings and folders.
 */
export const serveNativeServices: DeviceService = (context, link) => {
  serveAppCalls(link, [
    platformApiService(context),
    templateService(context, link),
    effectService(context, link),
    albumService(context),
  ])
  // The album occurs in both halves, so a change to it may concern both.
  const bridges = [serveAlbum, serveEventLog, serveUploads, serveShare, serveProbes, serveLiveRooms]
  for (const serve of bridges) serve(context, link)
}
