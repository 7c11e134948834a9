/** The phone's voice recorders. The app makes up the id of each recorder. */

import { methodContract } from '#platform/channel_contract.ts'

/** Each call repeats the name of its method as an argument. */
type RecorderCall<Method extends string> = { readonly id: string } & Readonly<
  Record<Method, Method>
>

export interface RecorderMethods {
  /** Called once, before all others. "onInit" tells whether the recorder is ready. */
  init(call: RecorderCall<'init'>): void
  /**
   * Fails unless the recorder is ready and has reported the end of its last recording. "onStart"
   * tells whether the new one has begun.
   */
  start(call: RecorderCall<'start'>): void
  /** Called once for each recording, and fails where none is running. "onStop" tells of the file. */
  stop(call: RecorderCall<'stop'>): void
  /** The recorder is no longer needed. This ends no recording: "stop" has to come first. */
  stopPlay(call: { readonly id: string }): void
}

export interface RecorderReport {
  readonly id: string
  /** "success", or anything else for a failure. */
  readonly result: string
  /** The `MediaFailure`, if the reason is known. */
  readonly failure?: string
}

/** Numbers travel as text. */
export interface RecorderReports {
  onInit(report: RecorderReport): void
  onStart(report: RecorderReport): void
  onStop(
    report: RecorderReport & {
      readonly voicePath?: string
      /** Seconds; some phones leave out the fraction. */
      readonly audioTimeLength?: string
    },
  ): void
  /** From 0 to 1. */
  onAmplitude(report: RecorderReport & { readonly amplitude?: string }): void
}

export const recorderChannel = methodContract<RecorderMethods, RecorderReports>('plumo_record')
