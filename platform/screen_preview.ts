/** Pictures of the phone's screen for debug tools: as they come, in a file, or as a film. */

import { methodContract } from '#platform/channel_contract.ts'

export interface ScreenPreviewReply {
  /** 0 for success. */
  readonly code: number
  /** Why it failed. */
  readonly msg: string
  readonly data: unknown
}

interface ScreenFile {
  readonly fileAbsolutePath: string
}

export interface ScreenPreviewMethods {
  /** Its data tell whether it is "previewing". */
  state(): ScreenPreviewReply
  /** From then on "onPreviewData" brings pictures. */
  startPreview(): ScreenPreviewReply
  stopPreview(): ScreenPreviewReply
  lastPreviewJpg(): Uint8Array | null
  /** Writes a PNG. Like the film's, its data are the path. */
  takeCapture(file: ScreenFile): ScreenPreviewReply
  /** Writes an MP4 file until `stopRecordToFile`. */
  startRecordToFile(file: ScreenFile): ScreenPreviewReply
  stopRecordToFile(): ScreenPreviewReply
}

export interface ScreenPreviewReports {
  /** A JPEG. */
  onPreviewData(report: { readonly data: Uint8Array }): void
}

export const screenPreviewChannel = methodContract<ScreenPreviewMethods, ScreenPreviewReports>(
  'qdebugtools/screen_preview',
)
