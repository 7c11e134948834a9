/** Information about the phone and the running app, which is loaded once, at start-up. */

import { hostService, serviceContract } from '#platform/host_service.ts'
import { type SiteAddresses, standInAddress } from '#platform/site_addresses.ts'

export interface DeviceInfo {
  readonly platform: 'android' | 'ios'
  readonly model: string
  readonly maker: string
  readonly systemVersion: string
  /** The id that stays the same for this app on this phone. */
  readonly installationId: string
  readonly isPhysicalDevice: boolean
  readonly appVersion: string
  readonly buildNumber: string
  readonly packageName: string
  readonly appName: string
  /** Files of the app can be shown from addresses below this one. */
  readonly filesUrl: string
  /** Stand-ins for hosts that only the phone's own network client can reach; empty on a phone. */
  readonly siteAddresses: SiteAddresses
}

export interface AndroidDetails {
  readonly androidId: string | null
  readonly brand: string
  readonly manufacturer: string
  readonly model: string
  readonly release: string
  readonly sdkInt: number
  readonly codename: string
  readonly incremental: string
  readonly fingerprint: string
  readonly hardware: string
  readonly host: string
  readonly id: string
  readonly product: string
  readonly tags: string
}

export interface IosDetails {
  readonly name: string
  readonly systemName: string
  readonly systemVersion: string
  readonly model: string
  readonly identifierForVendor: string | null
  readonly utsname: {
    readonly sysname: string
    readonly nodename: string
    readonly release: string
    readonly version: string
    readonly machine: string
  }
}

/** Details for testers. Only the phone's own platform has an entry. */
export interface DeviceDetails {
  readonly android: AndroidDetails | null
  readonly ios: IosDetails | null
  readonly numberOfProcessors: number
  readonly localeName: string
  readonly operatingSystemVersion: string
  readonly localHostname: string
}

export interface DeviceInfoService {
  read(): Promise<DeviceInfo>
  readDetails(): Promise<DeviceDetails>
  /** The address of the phone in the network it is in, for the servers that the app opens. */
  wifiAddress(): Promise<string | null>
}

export const deviceInfoChannel = serviceContract<DeviceInfoService>('plumo.host/device')
const service = hostService(deviceInfoChannel)

/** The values for a phone that does not answer: the app starts there too. */
let known: DeviceInfo = {
  platform: 'android',
  model: '',
  maker: '',
  systemVersion: '',
  installationId: '',
  isPhysicalDevice: true,
  appVersion: '',
  buildNumber: '',
  packageName: '',
  appName: '',
  filesUrl: '',
  siteAddresses: {},
}

export async function loadDeviceInfo(): Promise<void> {
  known = await service.read()
}

/** Empty texts until `loadDeviceInfo` has ended. */
export const deviceInfo = () => known

/** The address under which a web page or a picture of the product opens inside the page. */
export function webAddress(url: string): string {
  if (!URL.canParse(url)) return url
  return standInAddress(new URL(url), deviceInfo().siteAddresses)?.href ?? url
}

export const wifiAddress = () => service.wifiAddress()
export const readDeviceDetails = () => service.readDetails()
