/** The app's small settings. All are loaded at the start, so that reads are synchronous. */

import { once } from '#platform/once.ts'
import { type PreferenceValue, preferenceChanges, preferences } from '#platform/preferences.ts'

let values: Map<string, PreferenceValue> | null = null

preferenceChanges.subscribe(({ key, value }) => {
  if (value === null) values?.delete(key)
  else values?.set(key, value)
})

/** Loads the settings, or tries again. Before that, reads find nothing and writes do nothing. */
export const open = once(async () => {
  values = new Map(Object.entries(await preferences.readAll()))
})

export const has = (key: string): boolean => values?.has(key) ?? false

export const getBool = (key: string): boolean => values?.get(key) === true

export function getString(key: string): string | null {
  const value = values?.get(key)
  return typeof value === 'string' ? value : null
}

/** A copy, which the caller may change and put back. */
export function getStringList(key: string): string[] {
  const value = values?.get(key)
  return Array.isArray(value) ? [...value] : []
}

export const putBool = (key: string, value: boolean) => put(key, value)
export const putStringList = (key: string, value: readonly string[]) => put(key, [...value])
export const putString = (key: string, value: string) => put(key, value)

async function put(key: string, value: PreferenceValue): Promise<void> {
  if (values) await preferences.write(key, value)
}
