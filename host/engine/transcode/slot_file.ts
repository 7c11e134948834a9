/** What is asked of each maker of files for slots, and what it tells of the file. */

import type { Size } from '#host/engine/media/canvas.ts'
import type { TransCodeCropInfo } from '#proto/gen/transcode_pb.js'

export type MakeSlotFile = (item: TransCodeCropInfo, work: Work) => Promise<SlotFile>

export interface Work {
  /** Ends the work: nothing of the file stays behind then. */
  readonly signal: AbortSignal
  /** Is told the share that is done, from 0 to 1. */
  progress(share: number): void
}

export interface SlotFile extends Size {
  /** Seconds; of a photo, the time for which its slot shows it. */
  readonly length: number
}
