/** Writes the app's event records, and sends them without delaying the user. */

import { addCustomStatEvent } from '#packages/halcyon/index.ts'
import { writeJson } from '#toolkit/json_text.ts'

export type Params = Readonly<Record<string, unknown>>

/** The app's name in its own records. */
export const sdkName = 'tovi_creator'

/**
 * Calls `send` after the current event, in the order of the calls. A record that cannot be written
 * is logged on the console and does not fail the caller.
 */
export function sendLater(send: () => void): void {
  setTimeout(() => {
    try {
      send()
    } catch (error) {
      console.error('A record is lost:', error)
    }
  })
}

/** JSON with null for missing values. */
export const toJson = (values: unknown): string => writeJson(values, (_key, value) => value ?? null)

export function sendStatistic(key: string, values: Params): void {
  sendLater(() =>
    addCustomStatEvent({ commonParams: { sdkName, subBiz: '' }, key, value: toJson(values) }),
  )
}
