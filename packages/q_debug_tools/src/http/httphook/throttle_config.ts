/** The bandwidth of captured traffic, in each direction. */

import type { ThrottleConfig } from '#packages/q_debug_tools/contract.ts'
import { flag, int, type JsonMap } from '#toolkit/json_reader.ts'

/** Throws if a value has the wrong type. */
export const readThrottleConfig = (map: JsonMap): ThrottleConfig => ({
  limitUp: flag(map, 'limitUp'),
  limitDown: flag(map, 'limitDown'),
  upKb: int(map, 'upKb'),
  downKb: int(map, 'downKb'),
})

/** In kilobytes per second; 0 is no limit. */
export const upRate = ({ limitUp, upKb }: ThrottleConfig): number => (limitUp ? (upKb ?? 0) : 0)
export const downRate = ({ limitDown, downKb }: ThrottleConfig): number =>
  limitDown ? (downKb ?? 0) : 0
