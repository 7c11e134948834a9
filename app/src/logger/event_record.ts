/** How the app's records are written, and how they leave without keeping the user waiting. */

import { addCustomStatEvent } from '#packages/halcyon/index.ts'

export type Params = Readonly<Record<string, unknown>>

/** The app's name in its own records. */
export const sdkName = 'tovi_creator'

/**
 * Calls `send` when the event at hand has been dealt with; the order of the calls is kept. A record
 * that cannot be written is logged on the console and does not fail the caller.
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

/** Writes what is missing as null, and the long ids of messages as text. */
export const toJson = (values: unknown): string =>
  JSON.stringify(values, (_key, value: unknown) =>
    typeof value === 'bigint' ? String(value) : (value ?? null),
  )

export function sendStatistic(key: string, values: Params): void {
  sendLater(() =>
    addCustomStatEvent({ commonParams: { sdkName, subBiz: '' }, key, value: toJson(values) }),
  )
}
