/** What the user allows the app to use, as far as a browser can tell. */

import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import {
  type Permission,
  type PermissionStatus,
  type PermissionsService,
  permissionsChannel,
} from '#platform/permissions.ts'

/** The browser guards these itself. The album is a folder of the phone's own: always allowed. */
const devices = {
  microphone: { audio: true },
  camera: { video: true },
} satisfies Partial<Record<Permission, MediaStreamConstraints>>

export function servePermissions(link: HostLink): void {
  const service: PermissionsService = {
    status,
    async request(permission) {
      if (!isDevice(permission)) return 'granted'
      try {
        const stream = await navigator.mediaDevices.getUserMedia(devices[permission])
        for (const track of stream.getTracks()) track.stop()
        return 'granted'
      } catch {
        return status(permission)
      }
    },
    // A page cannot open the browser's settings.
    openSettings: async () => false,
  }
  serveHostService(permissionsChannel, link, service, ['status', 'request', 'openSettings'])
}

async function status(permission: Permission): Promise<PermissionStatus> {
  if (!isDevice(permission)) return 'granted'
  const { state } = await navigator.permissions.query({ name: permission })
  return state === 'denied' ? 'permanentlyDenied' : state === 'granted' ? 'granted' : 'denied'
}

function isDevice(permission: Permission): permission is keyof typeof devices {
  return permission in devices
}
