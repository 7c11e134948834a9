import { preferences } from '#platform/preferences.ts'

const key = 'QDebugTools_PHONE'

/**
 * A random id by which the testers' page recognises this phone, also after the PIN has changed:
 * several phones may share the ports of one machine.
 */
export async function phoneId(): Promise<string> {
  const { [key]: known } = await preferences.readAll()
  if (typeof known === 'string') return known
  const made = crypto.randomUUID()
  await preferences.write(key, made)
  return made
}
