/** Has the phone transcode picked media to the size and length that slots or the editor need. */

import { transCodeChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { TranscodeService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { type CropInfo, cropInfoOfTransCoded } from '#app/pages/media/crop/crop_info.ts'
import { noteMadeFiles, transCodeFolder } from '#app/pages/media/transcode/made_files.ts'
import { transCodeItem } from '#app/pages/media/transcode/trans_code_request.ts'
import { failureOf, mediaFailureOf } from '#platform/media_failure.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import {
  StateCode,
  type TransCodeStateRequest,
  type TransCodeType,
} from '#proto/gen/transcode_pb.js'

export interface TransCodeOptions {
  /** Ends the job. */
  readonly signal: AbortSignal
  /** Takes how much of all items is done, from 0 to 1. */
  readonly onProgress: (share: number) => void
  /** Takes the path of each film whose sound the phone cannot decode: it is made without. */
  readonly onSoundLost: (path: string) => void
}

export interface TransCodeOutcome {
  /** The new files, in the order of what they are made of. */
  readonly made: readonly CropInfo[]
  /** Why the others could not be made, by their places in the list. */
  readonly failures: Failures
  /** Deletes the new files. */
  discard(): Promise<void>
}

export type Failures = ReadonlyMap<number, MediaFailure>

/** The phone has stopped the job on purpose: there is nothing to tell the user. */
export class TransCodeStop extends Error {
  override readonly name = 'TransCodeStop'
}

const stoppedCode = 100002

/** Reports of a job can come until the phone has answered that it is stopped. */
let lastStop: Promise<unknown> = Promise.resolve()

/**
 * What cannot be read does not keep the others from being made; a full phone does. Rejects where the
 * work is stopped: at once if by the signal, with its reason. New work ends that before it.
 */
export async function transCode(
  cropInfos: readonly CropInfo[],
  type: TransCodeType,
  options: TransCodeOptions,
): Promise<TransCodeOutcome> {
  const { signal } = options
  return new Promise((resolve, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason), { once: true })
    new TransCodeWork(cropInfos, type, options).run().then(resolve, reject)
  })
}

type Item = Awaited<ReturnType<typeof transCodeItem>>

class TransCodeWork {
  private readonly made = new Map<number, CropInfo>()
  private readonly failures = new Map<number, MediaFailure>()

  constructor(
    private readonly cropInfos: readonly CropInfo[],
    private readonly transCodeType: TransCodeType,
    private readonly options: TransCodeOptions,
  ) {}

  async run(): Promise<TransCodeOutcome> {
    const { cropInfos, made, failures, options } = this
    const items = await Promise.all(cropInfos.map((cropInfo, index) => this.item(cropInfo, index)))
    await lastStop
    const discard = await noteMadeFiles(items.flatMap((item) => item?.targetPath ?? []))
    options.signal.throwIfAborted()
    try {
      while (!this.isOver) await this.runJob(items)
    } catch (error) {
      lastStop = transCodeChannelApi
        .stop()
        .then(discard)
        .catch(() => {}) // the next import clears up, too
      throw error
    }
    const inOrder = [...cropInfos.keys()].flatMap((index) => made.get(index) ?? [])
    return { made: inOrder, failures, discard }
  }

  private async item(cropInfo: CropInfo, index: number): Promise<Item | undefined> {
    try {
      return await transCodeItem(cropInfo)
    } catch {
      this.failures.set(index, MediaFailure.GONE)
      return undefined
    }
  }

  private get isOver(): boolean {
    const { made, failures, cropInfos } = this
    const isFull = [...failures.values()].includes(MediaFailure.NO_ROOM)
    return isFull || made.size + failures.size === cropInfos.length
  }

  /**
   * Has the phone make what is still to be made. A phone may stop at the first failure: the job ends
   * there, with all that is reported until then.
   */
  private async runJob(items: readonly (Item | undefined)[]): Promise<void> {
    const { made, failures, transCodeType } = this
    const { signal } = this.options
    const open = [...items.keys()].filter((index) => !made.has(index) && !failures.has(index))
    const ended = new AbortController()
    try {
      await new Promise<unknown>((resolve, reject) => {
        const reports = TranscodeService.transCodeStateChanged.subscribe((report) => {
          const index = open[report.index]
          if (index === undefined) return
          const { errorCode } = report.transCodeError ?? {}
          if (errorCode === stoppedCode) reject(new TransCodeStop())
          else if (report.state === StateCode.ERROR) {
            failures.set(index, mediaFailureOf(errorCode))
            transCodeChannelApi.stop().then(resolve, resolve)
          } else this.follow(report, index)
          if (this.isOver) resolve(null)
        })
        ended.signal.addEventListener('abort', () => reports.unsubscribe())
        signal.addEventListener('abort', () => reject(signal.reason), { signal: ended.signal })
        const transCodeCropInfo = open.map((index) => items[index] ?? {})
        transCodeChannelApi
          .startTransCode({ transCodeCropInfo, transCodeType, cacheDir: transCodeFolder() })
          .catch((error) => {
            for (const index of open) failures.set(index, failureOf(error))
            resolve(null)
          })
      })
    } finally {
      ended.abort()
    }
  }

  private follow(report: TransCodeStateRequest, index: number): void {
    const { made, failures, cropInfos, options } = this
    const { state, progress, transCodeCropInfo: file, soundLost } = report
    if (state === StateCode.PROGRESS) {
      options.onProgress((made.size + failures.size + progress) / cropInfos.length)
    } else if (state === StateCode.FINISH && file) {
      made.set(index, cropInfoOfTransCoded(file))
      if (soundLost) options.onSoundLost(cropInfos[index]?.path ?? '')
    }
  }
}
