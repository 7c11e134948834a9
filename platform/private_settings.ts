/** Settings of an installation that must stay out of the page's code, which anybody can read. */

import { hostService, serviceContract } from '#platform/host_service.ts'

/** How the app makes itself known to the service that checks photos. */
export interface PhotoAuditSettings {
  /** Is part of every signature. */
  readonly accessSecret: string
  /** Of an RSA key, as PEM. */
  readonly publicKey: string
  readonly userAgent: string
}

export interface PrivateSettingsService {
  photoAudit(): Promise<PhotoAuditSettings>
}

export const privateSettingsChannel = serviceContract<PrivateSettingsService>(
  'plumo.host/private_settings',
)

export const privateSettings = hostService(privateSettingsChannel)
