/** The bandwidth of captured traffic, in each direction. */

import { flag, int, type JsonMap } from '#toolkit/json_reader.ts'

/** Rates are in kilobytes of 1000 bytes. Without a switch or a rate there is no limit. */
export interface ThrottleConfig {
  readonly limitUp: boolean | null
  readonly limitDown: boolean | null
  readonly upKb: number | null
  readonly downKb: number | null
}

/** Fails where a value has the wrong type. */
export const readThrottleConfig = (map: JsonMap): ThrottleConfig => ({
  limitUp: flag(map, 'limitUp'),
  limitDown: flag(map, 'limitDown'),
  upKb: int(map, 'upKb'),
  downKb: int(map, 'downKb'),
})
