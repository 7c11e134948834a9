/** The small settings that the app keeps on the phone. */

import { join } from 'node:path'
import type { DeviceService } from '#host/device/device_context.ts'
import { KeyValueFile } from '#host/device/key_value_file.ts'
import { serveHostService } from '#platform/host_service.ts'
import {
  type PreferencesService,
  type PreferenceValue,
  preferencesChannel,
} from '#platform/preferences.ts'

/** JSON has one kind of numbers only: one that must stay real lies in an object of its own. */
type Stored = PreferenceValue | { readonly double: number }

const isReal = (value: Stored) => typeof value === 'object' && 'double' in value
const withoutKind = (value: Stored): PreferenceValue =>
  typeof value === 'object' && 'double' in value ? value.double : value

export const servePreferences: DeviceService = ({ settings }, link) => {
  const file = new KeyValueFile<Stored>(join(settings.dataFolder, 'preferences.json'))
  const service: PreferencesService = {
    readAll: async () =>
      Object.fromEntries(Array.from(file.read(), ([key, value]) => [key, withoutKind(value)])),
    realNumbers: async () =>
      Array.from(file.read()).flatMap(([key, value]) => (isReal(value) ? [key] : [])),
    write: async (key, value, asReal) =>
      file.set(key, asReal && typeof value === 'number' ? { double: value } : value),
  }
  serveHostService(preferencesChannel, link, service)
}
