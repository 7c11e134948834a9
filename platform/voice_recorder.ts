/** The phone's voice recorders. The app makes up the id of each recorder. */

import { methodContract } from '#platform/channel_contract.ts'

/** Each call repeats the name of its method as an argument. */
type RecorderCall<Method extends string> = { readonly id: string } & Readonly<
  Record<Method, Method>
>

export interface RecorderMethods {
  /** "onInit" tells whether there is a microphone. */
  init(call: RecorderCall<'init'>): void
  /** "onStart" tells whether the recording has begun. */
  start(call: RecorderCall<'start'>): void
  /** "onStop" tells of the file. */
  stop(call: RecorderCall<'stop'>): void
  /** The recorder is no longer needed. */
  stopPlay(call: { readonly id: string }): void
}

export interface RecorderReport {
  readonly id: string
  /** "success", or anything else for a failure. */
  readonly result: string
}

/** Numbers travel as text. */
export interface RecorderReports {
  onInit(report: RecorderReport): void
  onStart(report: RecorderReport): void
  onStop(
    report: RecorderReport & {
      readonly voicePath?: string
      /** Seconds. */
      readonly audioTimeLength?: string
    },
  ): void
  /** From 0 to 1. */
  onAmplitude(report: RecorderReport & { readonly amplitude?: string }): void
}

export const recorderChannel = methodContract<RecorderMethods, RecorderReports>('plumo_record')
