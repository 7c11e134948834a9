/** The interface of all functions that make the file of a slot. */

import type { TransCodeCropInfo } from '#proto/gen/transcode_pb.js'
import type { Size } from '#proto/size.ts'

export type MakeSlotFile = (item: TransCodeCropInfo, work: Work) => Promise<SlotFile>

export interface Work {
  /** Cancels the work; the partial file is deleted. */
  readonly signal: AbortSignal
  /** The progress, from 0 to 1. */
  progress(share: number): void
}

export interface SlotFile extends Size {
  /** Seconds; of a photo, the time for which its slot shows it. */
  readonly length: number
}
