/** The settings of the stand-in phone: what it says about itself, and its data folder. */

import { randomUUID } from 'node:crypto'
import { resolve } from 'node:path'
import type { DeviceInfo } from '#platform/device_info.ts'
import type { PhotoAuditSettings } from '#platform/private_settings.ts'
import type { SiteAddresses } from '#platform/site_addresses.ts'

/** The app in which users publish their videos. */
const kPublishingApp = 'com.plumo.qinghe'

export interface DeviceSettings {
  /** Everything that the phone stores lies in this folder. */
  readonly dataFolder: string
  readonly platform: DeviceInfo['platform']
  /** The shop that the app came from; "TEST" stands for a build for tests. */
  readonly channel: string
  readonly appVersion: string
  /** "com.plumo.dock.beta" is a build for tests, too, and the only one on an iPhone. */
  readonly packageName: string
  /** Package names of the other apps on the phone. */
  readonly installedApps: readonly string[]
  /** Signs the app's requests; the sample server checks them with the same key. */
  readonly signKey: string
  readonly photoAudit: PhotoAuditSettings
  /** Maps host names of the product, or "." and a domain, to the origin that stands in for them. */
  readonly siteAddresses: SiteAddresses
  /** Servers that the app opens can be reached from the network, not only from this machine. */
  readonly openServers: boolean
  /** The idle time-out of uploads to those servers, in milliseconds. */
  readonly longestSilence: number
}

export function readSettings(environment: NodeJS.ProcessEnv = process.env): DeviceSettings {
  const server = environment.PLUMO_SERVER
  return {
    dataFolder: resolve(environment.PLUMO_DATA || '.data'),
    platform: platform(environment.PLUMO_PLATFORM || 'android'),
    channel: environment.PLUMO_CHANNEL || 'TEST',
    appVersion: '1.0.0',
    packageName: environment.PLUMO_PACKAGE || 'com.plumo.dock',
    installedApps: (environment.PLUMO_INSTALLED_APPS ?? kPublishingApp).split(','),
    // Without a key the device signs with one that no server accepts.
    signKey: environment.PLUMO_SIGN_KEY || randomUUID(),
    photoAudit: {
      accessSecret: environment.PLUMO_AUDIT_SECRET ?? '',
      publicKey: environment.PLUMO_AUDIT_PUBLIC_KEY ?? '',
      userAgent: 'plumo-dock',
    },
    siteAddresses: server ? { '.plumo.example': new URL(server).origin } : {},
    openServers: environment.PLUMO_OPEN_SERVERS === '1',
    longestSilence: 60_000,
  }
}

function platform(name: string): DeviceInfo['platform'] {
  if (name === 'android' || name === 'ios') return name
  throw new RangeError(`PLUMO_PLATFORM is "android" or "ios", not "${name}"`)
}
