/** The transcoder: makes files of the size and duration that the app asks for from picked media. */

import { clone, type MessageInitShape } from '@bufbuild/protobuf'
import { checkFilmAndSound, trustFilm } from '#host/engine/media/check_film.ts'
import { engineFailureOf } from '#host/engine/media/media_error.ts'
import { isPhoto } from '#host/engine/media/photo_file.ts'
import { cutFilm } from '#host/engine/transcode/cut_film.ts'
import { facePictures } from '#host/engine/transcode/face_pictures.ts'
import type { SlotFile, Work } from '#host/engine/transcode/slot_file.ts'
import { slotPhoto } from '#host/engine/transcode/slot_photo.ts'
import { stillFilm } from '#host/engine/transcode/still_film.ts'
import { copyWhole } from '#host/engine/transcode/whole_file.ts'
import type { HostLink } from '#platform/host_link.ts'
import { stoppedCode } from '#platform/media_failure.ts'
import { appService, type RpcService, rpcService } from '#platform/rpc.ts'
import {
  StateCode,
  TransCodeCallBackChannel,
  TransCodeChannel,
  type TransCodeCropInfo,
  TransCodeCropInfoSchema,
  type TransCodeStateRequestSchema,
} from '#proto/gen/transcode_pb.js'

const millisecondsBetweenReports = 200
/** Each needs a decoder, of which phones have few. */
const checksAtOnce = 4
const copiesAtOnce = 4

export function transcodeService(link: HostLink): RpcService {
  const app = appService(TransCodeCallBackChannel, link)
  let job: AbortController | null = null

  /** One file after the other. The first that fails ends the job. */
  async function run(items: readonly TransCodeCropInfo[], signal: AbortSignal) {
    function report(state: MessageInitShape<typeof TransCodeStateRequestSchema>) {
      if (!signal.aborted) app.transCodeStateChanged(state).catch(console.error)
    }
    function fail(index: number, error: unknown) {
      const errorMessage = error instanceof Error ? error.message : String(error)
      const transCodeError = { errorCode: engineFailureOf(error), errorMessage }
      report({ index, state: StateCode.ERROR, transCodeError })
    }

    // All files are checked before any of them is transcoded.
    const checks = await checkAll(items, signal)
    for (const [index, { error }] of checks.entries()) if (error) fail(index, error)
    if (signal.aborted || checks.some(({ error }) => error)) return

    const ended = new AbortController()
    const copies = copyAhead(items, AbortSignal.any([signal, ended.signal]))
    for (const [index, item] of items.entries()) {
      let reported = Number.NEGATIVE_INFINITY
      function progress(share: number) {
        if (performance.now() - reported < millisecondsBetweenReports) return
        reported = performance.now()
        report({ index, state: StateCode.PROGRESS, progress: share })
      }

      try {
        progress(0)
        const file = (await copies(index)) ?? (await make(item, { signal, progress }))
        const transCodeCropInfo = await described(item, file)
        report({ index, state: StateCode.PROGRESS, progress: 1 })
        const soundLost = checks[index]?.soundLost ?? false
        report({ index, state: StateCode.FINISH, transCodeCropInfo, soundLost })
      } catch (error) {
        fail(index, error)
        return ended.abort()
      }
    }
  }

  return rpcService(TransCodeChannel, {
    startTransCode({ transCodeCropInfo }) {
      job?.abort()
      job = new AbortController()
      void run(transCodeCropInfo, job.signal)
    },
    /** Reports the stop before it answers, even if the job has failed already. */
    async stop() {
      if (!job) return
      job.abort()
      job = null
      const transCodeError = { errorCode: stoppedCode, errorMessage: 'the job was stopped' }
      await app
        .transCodeStateChanged({ index: 0, state: StateCode.ERROR, transCodeError })
        .catch(console.error)
    },
  })
}

const becomesPhoto = ({ targetPath }: TransCodeCropInfo) => /\.(png|jpe?g)$/i.test(targetPath)

interface Check {
  /** Why it cannot be read. */
  readonly error?: unknown
  /** Whether it has a sound that the new film will lack. */
  readonly soundLost?: boolean
}

async function checkAll(
  items: readonly TransCodeCropInfo[],
  signal: AbortSignal,
): Promise<readonly Check[]> {
  const checks: Check[] = items.map(() => ({}))
  const waiting = items.entries()
  async function work() {
    for (const [index, item] of waiting) {
      if (signal.aborted) return
      checks[index] = await check(item).catch((error) => ({ error }))
    }
  }
  await Promise.all(Array.from({ length: checksAtOnce }, work))
  return checks
}

async function check(item: TransCodeCropInfo): Promise<Check> {
  if (await isPhoto(item.path)) return {}
  const { soundLost } = await checkFilmAndSound(item.path)
  return { soundLost: soundLost && !becomesPhoto(item) }
}

/**
 * Gives the copy of an item that is wanted unchanged, or null. Copying waits for the disk, and so
 * the next copies are made meanwhile.
 */
function copyAhead(items: readonly TransCodeCropInfo[], signal: AbortSignal) {
  const begun: Promise<SlotFile | null>[] = []
  return (index: number): Promise<SlotFile | null> | undefined => {
    for (const item of items.slice(begun.length, index + copiesAtOnce)) {
      const copy = copyWhole(item, signal)
      copy.catch(() => {}) // handled when its turn comes
      begun.push(copy)
    }
    return begun[index]
  }
}

async function make(item: TransCodeCropInfo, work: Work): Promise<SlotFile> {
  if (becomesPhoto(item)) return slotPhoto(item, work)
  return (await isPhoto(item.path)) ? stillFilm(item, work) : cutFilm(item, work)
}

/** Describes the new file, which needs no crop any more. */
async function described(
  item: TransCodeCropInfo,
  { width, height, length }: SlotFile,
): Promise<TransCodeCropInfo> {
  if (!becomesPhoto(item)) await trustFilm(item.targetPath)
  const made = Object.assign(clone(TransCodeCropInfoSchema, item), {
    path: item.targetPath,
    type: becomesPhoto(item) ? 0 : 1,
    timeStamp: 0,
    reqDuration: length,
    reqWidth: width,
    reqHeight: height,
    positionX: 50,
    positionY: 50,
    scaleX: 100,
    scaleY: 100,
  })
  const faces = made.mvFeature?.faceReplace
  if (faces?.faceReplaceNum) faces.faceReplacePaths = await facePictures(item.targetPath, faces)
  return made
}
