/** Has the phone transcode picked media to the size and length that slots or the editor need. */

import { transCodeChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { TranscodeService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { type CropInfo, cropInfoOfTransCoded } from '#app/pages/media/crop/crop_info.ts'
import { noteMadeFiles, transCodeFolder } from '#app/pages/media/transcode/made_files.ts'
import { transCodeItem } from '#app/pages/media/transcode/trans_code_request.ts'
import { mediaFailureOf } from '#platform/media_failure.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import {
  StateCode,
  type TransCodeStateRequest,
  type TransCodeType,
} from '#proto/gen/transcode_pb.js'

export class TransCodeFailure extends Error {
  override readonly name = 'TransCodeFailure'

  constructor(
    /** The item that could not be made, counted from 0. */
    readonly index: number,
    cause: unknown,
    /** Why, if the phone knows it. */
    readonly failure = MediaFailure.UNKNOWN,
    /** Somebody has stopped the job: there is nothing to tell the user. */
    readonly isStop = false,
  ) {
    super(cause instanceof Error ? cause.message : String(cause), { cause })
  }
}

export interface TransCodeOptions {
  /** Ends the job. */
  readonly signal: AbortSignal
  /** Takes how much of all items is done, from 0 to 1. */
  readonly onProgress: (share: number) => void
  /** Takes the path of each film whose sound the phone cannot decode: it is made without. */
  readonly onSoundLost: (path: string) => void
}

/** The phone's code for a job that was stopped on purpose. */
const stoppedCode = 100002

/** Reports of a job can come until the phone has answered that it is stopped. */
let lastStop: Promise<unknown> = Promise.resolve()

/**
 * Gives the new files in the order of what they are made of. Rejects with a `TransCodeFailure`, or
 * at once with the reason of the signal. There is one job at a time: a new one ends the one before.
 */
export async function transCode(
  cropInfos: readonly CropInfo[],
  type: TransCodeType,
  options: TransCodeOptions,
): Promise<readonly CropInfo[]> {
  if (cropInfos.length === 0) return []
  const { signal } = options
  return new Promise((resolve, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason), { once: true })
    runJob(cropInfos, type, options).then(resolve, reject)
  })
}

async function runJob(
  cropInfos: readonly CropInfo[],
  transCodeType: TransCodeType,
  { signal, onProgress, onSoundLost }: TransCodeOptions,
): Promise<readonly CropInfo[]> {
  const items = cropInfos.map((cropInfo, index) =>
    transCodeItem(cropInfo).catch((error) => {
      throw new TransCodeFailure(index, error, MediaFailure.GONE)
    }),
  )
  const transCodeCropInfo = await Promise.all(items)
  await lastStop
  const deleteMadeFiles = await noteMadeFiles(
    transCodeCropInfo.map(({ targetPath = '' }) => targetPath),
  )
  signal.throwIfAborted()

  const ended = new AbortController()
  try {
    return await new Promise((resolve, reject) => {
      const made = new Map<number, CropInfo>()
      const hear = (report: TransCodeStateRequest) => {
        const { index, state, transCodeCropInfo: file, transCodeError: error } = report
        switch (state) {
          case StateCode.PROGRESS:
            return onProgress((index + report.progress) / cropInfos.length)
          case StateCode.ERROR:
            return reject(
              new TransCodeFailure(
                index,
                error?.errorMessage,
                mediaFailureOf(error?.errorCode),
                error?.errorCode === stoppedCode,
              ),
            )
          case StateCode.FINISH: {
            if (file) made.set(index, cropInfoOfTransCoded(file))
            if (report.soundLost) onSoundLost(cropInfos[index]?.path ?? '')
            const inOrder = cropInfos.flatMap((_, each) => made.get(each) ?? [])
            if (inOrder.length === cropInfos.length) resolve(inOrder)
          }
        }
      }
      const reports = TranscodeService.transCodeStateChanged.subscribe(hear)
      ended.signal.addEventListener('abort', () => reports.unsubscribe())
      signal.addEventListener('abort', () => reject(signal.reason), { signal: ended.signal })
      transCodeChannelApi
        .startTransCode({ transCodeCropInfo, transCodeType, cacheDir: transCodeFolder() })
        .catch((error) => reject(new TransCodeFailure(0, error)))
    })
  } catch (error) {
    lastStop = transCodeChannelApi
      .stop()
      .then(deleteMadeFiles)
      .catch(() => {}) // the next import clears up, too
    throw error
  } finally {
    ended.abort()
  }
}
