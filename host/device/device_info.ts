/** Answers what the app asks about the phone. */

import { randomBytes } from 'node:crypto'
import {
  availableParallelism,
  hostname,
  machine,
  networkInterfaces,
  release,
  type,
  version,
} from 'node:os'
import { join } from 'node:path'
import type { DeviceService } from '#host/device/device_context.ts'
import { KeyValueFile } from '#host/device/key_value_file.ts'
import {
  type AndroidDetails,
  type DeviceInfoService,
  deviceInfoChannel,
  type IosDetails,
} from '#platform/device_info.ts'
import { serveHostService } from '#platform/host_service.ts'

/**
 * `read` spreads the entry of the chosen platform into its answer, and the detail functions take
 * their values from the same entry, so the short and the long answer agree.
 */
const phones = {
  android: { maker: 'Plumo', model: 'Stand-in A1', systemVersion: '13' },
  ios: { maker: 'Apple', model: 'iPhone', systemVersion: '16.6' },
}

/**
 * Serves one page: `filesUrl` belongs to that page, while the settings and the connection are
 * shared by all pages. Answers are put together on each call, so a change of the connection shows
 * in the next one.
 */
export const serveDeviceInfo: DeviceService = ({ settings, connection, filesUrl }, link) => {
  const service: DeviceInfoService = {
    read: async () => ({
      ...phones[settings.platform],
      platform: settings.platform,
      installationId: installationId(settings.dataFolder),
      isPhysicalDevice: false,
      appVersion: settings.appVersion,
      buildNumber: '1',
      packageName: settings.packageName,
      appName: '星桥帧工',
      filesUrl,
      siteAddresses: settings.siteAddresses,
    }),
    // Exactly one of `android` and `ios` is filled, and the other is null. Both carry the same
    // installation id that `read` gives. The locale is written with an underscore, so `en-US`
    // becomes `en_US`.
    readDetails: async () => {
      const id = installationId(settings.dataFolder)
      const isAndroid = settings.platform === 'android'
      return {
        android: isAndroid ? androidDetails(id) : null,
        ios: isAndroid ? null : iosDetails(id),
        numberOfProcessors: availableParallelism(),
        localeName: Intl.DateTimeFormat().resolvedOptions().locale.replace('-', '_'),
        operatingSystemVersion: `${type()} ${release()}`,
        localHostname: hostname(),
      }
    },
    // Null when the phone is not on wifi at this moment. Otherwise the address depends on
    // `openServers`: the loopback address without it, and with it the one found by
    // `networkAddress`, which may also be null.
    async wifiAddress() {
      if (connection.value !== 'wifi') return null
      return settings.openServers ? networkAddress() : '127.0.0.1'
    },
  }
  serveHostService(deviceInfoChannel, link, service)
}

/**
 * Combines the fixed identity of the phone with the processor type and host name of the computer.
 * The fingerprint is built from the other fields, here
 * `plumo/stand_in_a1/stand_in_a1:13/TP1A.220624/1:user/test-keys`, so changing one of them changes
 * it too.
 */
function androidDetails(androidId: string): AndroidDetails {
  const { maker, model, systemVersion } = phones.android
  const [brand, product, id, incremental] = [maker.toLowerCase(), 'stand_in_a1', 'TP1A.220624', '1']
  return {
    androidId,
    brand,
    manufacturer: maker,
    model,
    release: systemVersion,
    sdkInt: 33,
    codename: 'REL',
    incremental,
    fingerprint: `${brand}/${product}/${product}:${systemVersion}/${id}/${incremental}:user/test-keys`,
    hardware: machine(),
    host: hostname(),
    id,
    product,
    tags: 'test-keys',
  }
}

/**
 * The model serves as the name as well. Everything in `utsname` describes the computer that runs
 * the device, not the phone.
 */
function iosDetails(identifierForVendor: string): IosDetails {
  const { model, systemVersion } = phones.ios
  return {
    name: model,
    systemName: 'iOS',
    systemVersion,
    model,
    identifierForVendor,
    utsname: {
      sysname: type(),
      nodename: hostname(),
      release: release(),
      version: version(),
      machine: machine(),
    },
  }
}

/** Made on the first start and kept with the rest of the phone's data. */
function installationId(dataFolder: string): string {
  const file = new KeyValueFile<string>(join(dataFolder, 'device.json'))
  const known = file.read().get('installationId')
  if (known) return known
  const made = randomBytes(8).toString('hex')
  // Stored before it is returned, so that later calls, also after a restart, find this id and make
  // no other.
  file.set('installationId', made)
  return made
}

function networkAddress(): string | null {
  const addresses = Object.values(networkInterfaces()).flatMap((found) => found ?? [])
  return addresses.find(({ family, internal }) => family === 'IPv4' && !internal)?.address ?? null
}
