/*
 * Answers the page's call for `photoAudit` with the value from the device's settings, read at each
 * call.
 */
import type { DeviceService } from '#host/device/device_context.ts'
import { serveHostService } from '#platform/host_service.ts'
import { privateSettingsChannel } from '#platform/private_settings.ts'

export const servePrivateSettings: DeviceService = ({ settings }, link) =>
  serveHostService(privateSettingsChannel, link, { photoAudit: async () => settings.photoAudit })
