/** The probes of the phone for the app's performance monitors. */

import { type JsonText, methodContract } from '#platform/channel_contract.ts'

export interface FrameProbeMethods {
  /** Frames per second. */
  getRefreshRate(): number
}

export const frameProbeChannel = methodContract<FrameProbeMethods>('com.brindle.vela/bqfps.method')

export type MemorySize = 'vss' | 'rss' | 'pss' | 'javaHeap' | 'nativePss' | 'otherPss'

/** Sizes are in kilobytes; null where the phone cannot tell one. */
export type MemoryInfo = Readonly<
  Partial<Record<MemorySize | 'totalMemorySize', number | null>>
> & {
  /** When the phone was asked, in milliseconds since 1970. */
  readonly time: number
  /** Milliseconds that the measuring took. */
  readonly duration: number
  /** Phones may tell more than the app reads, such as this. */
  readonly unit?: string
}

export interface MemoryProbeMethods {
  getCurrentMemoryInfoAsync(): JsonText<MemoryInfo>
}

export const memoryProbeChannel = methodContract<MemoryProbeMethods>(
  'com.brindle.vela.perf.mem.bq_perf_mem',
)

/** Whole milliseconds on the clock of `performance.now()`. */
export interface LaunchStep {
  readonly beginTime: number
  readonly endTime: number
}

/** The phone's steps on its way to the app, by name. */
export type LaunchSteps = Readonly<Record<string, LaunchStep | null | undefined>>

export interface LaunchProbeMethods {
  fetchEngineLaunchTime(): JsonText<LaunchSteps>
}

export const launchProbeChannel = methodContract<LaunchProbeMethods>(
  'com.brindle.vela/bqlaunch.method',
)
