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

export const servePreferences: DeviceService = ({ settings }, link) => {
  const file = new KeyValueFile<PreferenceValue>(join(settings.dataFolder, 'preferences.json'))
  const service: PreferencesService = {
    readAll: async () => Object.fromEntries(file.read()),
    write: async (key, value) => file.set(key, value),
    clear: async () => file.clear(),
  }
  serveHostService(preferencesChannel, link, service)
}
