/** Lets the phone transcode picked media to the size and length that slots or the editor need. */

import { create } from '@bufbuild/protobuf'
import { transCodeChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { TranscodeService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { type CropInfo, cropInfoOfTransCoded } from '#app/pages/media/crop/crop_info.ts'
import { noteMadeFiles, transCodeFolder } from '#app/pages/media/transcode/made_files.ts'
import { transCodeItem } from '#app/pages/media/transcode/trans_code_request.ts'
import * as QLog from '#app/utils/q_log.ts'
import { failureOf, mediaFailureOf, stoppedCode } from '#platform/media_failure.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import {
  StateCode,
  type TransCodeCropInfo,
  TransCodeCropInfoSchema,
  type TransCodeStateRequest,
  type TransCodeType,
} from '#proto/gen/transcode_pb.js'

interface TransCodeOptions {
  /** Cancels the job. */
  readonly signal: AbortSignal
  /** Called with the progress of the whole job, from 0 to 1. */
  readonly onProgress: (share: number) => void
  /** Called with the path of each film that loses its sound, since the phone cannot decode it. */
  readonly onSoundLost: (path: string) => void
}

export interface TransCodeOutcome {
  /** The new files, in the order of their originals. */
  readonly made: readonly CropInfo[]
  /** The reasons of the failures, by the indices of the items. */
  readonly failures: Failures
  /** Deletes the new files. */
  discard(): Promise<void>
}

export type Failures = ReadonlyMap<number, MediaFailure>

/** The phone has cancelled the job itself. The user need not be told. */
export class TransCodeStop extends Error {
  override readonly name = 'TransCodeStop'
}

/** The stopping of the last job, whose reports may still arrive until the phone has answered. */
let lastStop: Promise<unknown> = Promise.resolve()
/** Whether the app has stopped the last job: a phone may report that when the next one has begun. */
let wasStopped = false

/** The files that jobs were to read and write: a phone may still report on those of earlier jobs. */
const filesOfJobs = new Set<string | undefined>()

function stopJob(): Promise<unknown> {
  wasStopped = true
  return transCodeChannelApi.stop()
}

/**
 * Makes the files. Unreadable items are skipped, but a full phone ends the job. Rejects if the job
 * is cancelled: by the signal at once, with its reason, or by a newer job.
 */
export async function transCode(
  cropInfos: readonly CropInfo[] | Promise<readonly CropInfo[]>,
  type: TransCodeType,
  options: TransCodeOptions,
): Promise<TransCodeOutcome> {
  const { signal } = options
  return new Promise((resolve, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason), { once: true })
    Promise.resolve(cropInfos)
      .then((ready) => new TransCodeWork(ready, type, options).run())
      .then(resolve, reject)
  })
}

type Item = Awaited<ReturnType<typeof transCodeItem>>

class TransCodeWork {
  private readonly made = new Map<number, CropInfo>()
  /** The accepted files with the paths that were asked for: a phone may write to its own. */
  private readonly accepted = new Map<string | undefined, string | undefined>()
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
      lastStop = stopJob()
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
   * Runs a job for the items that are still missing. A phone may end a job at the first failure;
   * what it has reported until then counts.
   */
  private async runJob(items: readonly (Item | undefined)[]): Promise<void> {
    const { made, failures, transCodeType } = this
    const { signal } = this.options
    const open = [...items.keys()].filter((index) => !made.has(index) && !failures.has(index))
    for (const file of open.flatMap((index) => filesOf(items[index]))) filesOfJobs.add(file)
    const ended = new AbortController()
    const isAfterStop = wasStopped
    let hasFailed = false
    try {
      await new Promise<unknown>((resolve, reject) => {
        const reports = TranscodeService.transCodeStateChanged.subscribe((report) => {
          const index = open[report.index]
          if (index === undefined) return
          if (this.isOnOtherItem(report, items[index])) {
            // Earlier reports may have been late, too, and that of the stop may still follow.
            wasStopped ||= isAfterStop
            return
          }
          const { errorCode } = report.transCodeError ?? {}
          if (errorCode === stoppedCode) {
            // A phone may also report the stop that the app has asked for.
            if (!wasStopped) reject(new TransCodeStop())
          } else if (report.state === StateCode.ERROR) {
            failures.set(index, mediaFailureOf(errorCode))
            hasFailed = true
            lastStop = stopJob().then(resolve, resolve)
          } else if (report.state !== StateCode.CANCEL) {
            // Shows that a new job runs; a cancelled item still belongs to the stopped one.
            if (!hasFailed) wasStopped = false
            this.onReport(report, index, items[index])
          }
          if (this.isOver) resolve(null)
        })
        ended.signal.addEventListener('abort', () => reports.unsubscribe())
        signal.addEventListener('abort', () => reject(signal.reason), { signal: ended.signal })
        const transCodeCropInfo = open.map((index) => items[index] ?? {})
        transCodeChannelApi
          .startTransCode({ transCodeCropInfo, transCodeType, cacheDir: transCodeFolder() })
          .catch((error) => {
            QLog.e(`media cannot be transcoded: ${error}`)
            for (const index of open) failures.set(index, failureOf(error))
            resolve(null)
          })
      })
    } finally {
      ended.abort()
    }
  }

  /** Whether the report names the file of another item, such as one of an earlier job. */
  private isOnOtherItem({ transCodeCropInfo }: TransCodeStateRequest, item: Item = {}): boolean {
    const file = transCodeCropInfo?.targetPath || transCodeCropInfo?.path
    if (filesOf(item).includes(file)) return false
    // Items that are alike share their file.
    const owner = this.accepted.get(file) ?? item.targetPath
    return filesOfJobs.has(file) || owner !== item.targetPath
  }

  private onReport(report: TransCodeStateRequest, index: number, item: Item = {}): void {
    const { made, accepted, failures, cropInfos, options } = this
    const { state, progress, transCodeCropInfo: file, soundLost } = report
    if (state === StateCode.PROGRESS) {
      options.onProgress((made.size + failures.size + progress) / cropInfos.length)
    } else if (state === StateCode.FINISH) {
      const described = file?.path ? file : asRequested(item, file?.targetPath)
      made.set(index, cropInfoOfTransCoded(described))
      accepted.set(described.path, item.targetPath)
      if (soundLost) options.onSoundLost(cropInfos[index]?.path ?? '')
    }
  }
}

const filesOf = (item: Item = {}) => [item.path, item.targetPath]

/** Describes the file that was asked for, which needs no crop any more. */
function asRequested(item: Item, path?: string): TransCodeCropInfo {
  const file = create(TransCodeCropInfoSchema, item)
  return Object.assign(file, {
    path: path || file.targetPath,
    type: file.targetPath.endsWith('.mp4') ? 1 : 0,
    timeStamp: 0,
    positionX: 50,
    positionY: 50,
    scaleX: 100,
    scaleY: 100,
  })
}
