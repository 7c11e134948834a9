/** Answers which permissions the user has given to the app. */

import type { AlbumFolderService } from '#host/device/native/album_contract.ts'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import {
  type Permission,
  type PermissionStatus,
  type PermissionsService,
  permissionsChannel,
} from '#platform/permissions.ts'

/** The browser guards these itself; a page cannot open its settings. */
const devices = {
  microphone: { audio: true },
  camera: { video: true },
} satisfies Partial<Record<Permission, MediaStreamConstraints>>

export function servePermissions(link: HostLink, album: AlbumFolderService): void {
  async function status(permission: Permission): Promise<PermissionStatus> {
    if (!isDevice(permission)) return (await album.isOpenToApp()) ? 'granted' : 'permanentlyDenied'
    const { state } = await navigator.permissions.query({ name: permission })
    return state === 'denied' ? 'permanentlyDenied' : state === 'granted' ? 'granted' : 'denied'
  }

  const service: PermissionsService = {
    status,
    async request(permission) {
      if (!isDevice(permission)) return status(permission)
      try {
        const stream = await navigator.mediaDevices.getUserMedia(devices[permission])
        for (const track of stream.getTracks()) track.stop()
        return 'granted'
      } catch (error) {
        // The browser asks nothing where there is no device. The app finds that out, and says so, when
        // it uses the device.
        const isMissing = error instanceof DOMException && error.name === 'NotFoundError'
        return isMissing ? 'granted' : status(permission)
      }
    },
  }
  serveHostService(permissionsChannel, link, service)
}

function isDevice(permission: Permission): permission is keyof typeof devices {
  return permission in devices
}
