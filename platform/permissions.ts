/** The permissions that the user gives to the app. */

import { hostService, serviceContract } from '#platform/host_service.ts'

export type Permission = 'photos' | 'storage' | 'microphone' | 'camera'
export type PermissionStatus = 'granted' | 'denied' | 'permanentlyDenied'

export interface PermissionsService {
  status(permission: Permission): Promise<PermissionStatus>
  /**
   * Asks the user where the answer is still open. A device that the phone lacks counts as granted:
   * the app says what is missing when it uses the device.
   */
  request(permission: Permission): Promise<PermissionStatus>
}

export const permissionsChannel = serviceContract<PermissionsService>('plumo.host/permissions')
export const permissions = hostService(permissionsChannel)
