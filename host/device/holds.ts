/*
 * Serves each page its own view of the device's locks, bound to `pageGone`.
 */
import type { DeviceService } from '#host/device/device_context.ts'
import { holdsChannel } from '#platform/holds.ts'
import { serveHostService } from '#platform/host_service.ts'

export const serveHolds: DeviceService = ({ locks, pageGone }, link) =>
  serveHostService(holdsChannel, link, locks.ofPage(pageGone))
