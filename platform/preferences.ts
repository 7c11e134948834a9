/** Small settings that stay on the phone, one value a key. */

import { Subject } from 'rxjs'
import { hostService, serviceContract } from '#platform/host_service.ts'

export type PreferenceValue = boolean | number | string | readonly string[]

export interface PreferencesService {
  readAll(): Promise<Record<string, PreferenceValue>>
  /** The keys of numbers that are kept as real numbers, also where they are whole. */
  realNumbers(): Promise<string[]>
  /** Null removes the key. */
  write(key: string, value: PreferenceValue | null, isReal?: boolean): Promise<void>
}

export interface PreferenceChange {
  readonly key: string
  readonly value: PreferenceValue | null
}

export const preferencesChannel = serviceContract<PreferencesService>('plumo.host/preferences')

const service = hostService(preferencesChannel)
const changes = new Subject<PreferenceChange>()

/** All writes of the app, in the order of the calls and before they are stored. */
export const preferenceChanges = changes.asObservable()

export const preferences: PreferencesService = Object.assign(service, {
  write: writeAndTell(service.write),
})

function writeAndTell(write: PreferencesService['write']): PreferencesService['write'] {
  return (key, value, isReal) => {
    changes.next({ key, value })
    return write(key, value, isReal)
  }
}
