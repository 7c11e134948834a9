/** Small settings that stay on the phone, one value a key. */

import { hostService, serviceContract } from '#platform/host_service.ts'

export type PreferenceValue = boolean | number | string | readonly string[]

export interface PreferencesService {
  readAll(): Promise<Record<string, PreferenceValue>>
  /** Null removes the key. */
  write(key: string, value: PreferenceValue | null): Promise<void>
  clear(): Promise<void>
}

export const preferencesChannel = serviceContract<PreferencesService>('plumo.host/preferences')
export const preferences = hostService(preferencesChannel)
