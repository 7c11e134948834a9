/** The transcoder: makes files of the size and duration that the app asks for from picked media. */

import { clone, type MessageInitShape } from '@bufbuild/protobuf'
import { checkFilm, trustFilm } from '#host/engine/media/check_film.ts'
import { readFilm } from '#host/engine/media/film_file.ts'
import { isSoundLost } from '#host/engine/media/film_sound.ts'
import { failureOf } from '#host/engine/media/media_error.ts'
import { isPhoto } from '#host/engine/media/photo_file.ts'
import { cutFilm } from '#host/engine/transcode/cut_film.ts'
import { facePictures } from '#host/engine/transcode/face_pictures.ts'
import type { Work } from '#host/engine/transcode/slot_file.ts'
import { slotPhoto } from '#host/engine/transcode/slot_photo.ts'
import { stillFilm } from '#host/engine/transcode/still_film.ts'
import { copyWhole } from '#host/engine/transcode/whole_file.ts'
import type { HostLink } from '#platform/host_link.ts'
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

export function transcodeService(link: HostLink): RpcService {
  const app = appService(TransCodeCallBackChannel, link)
  let job = new AbortController()

  /** One file after the other. The first that fails ends the job. */
  async function run(items: readonly TransCodeCropInfo[], signal: AbortSignal) {
    function report(state: MessageInitShape<typeof TransCodeStateRequestSchema>) {
      if (!signal.aborted) app.transCodeStateChanged(state).catch(console.error)
    }
    function fail(index: number, error: unknown) {
      const errorMessage = error instanceof Error ? error.message : String(error)
      const transCodeError = { errorCode: failureOf(error), errorMessage }
      report({ index, state: StateCode.ERROR, transCodeError })
    }

    // What cannot be read is refused before any work goes into the others.
    const failures = await unreadable(items, signal)
    for (const [index, error] of failures) fail(index, error)
    if (failures.length > 0) return
    for (const [index, item] of items.entries()) {
      let reported = Number.NEGATIVE_INFINITY
      function progress(share: number) {
        if (performance.now() - reported < millisecondsBetweenReports) return
        reported = performance.now()
        report({ index, state: StateCode.PROGRESS, progress: share })
      }

      try {
        progress(0)
        const transCodeCropInfo = await transcode(item, { signal, progress })
        report({ index, state: StateCode.PROGRESS, progress: 1 })
        const soundLost = await losesSound(item)
        report({ index, state: StateCode.FINISH, transCodeCropInfo, soundLost })
      } catch (error) {
        return fail(index, error)
      }
    }
  }

  return rpcService(TransCodeChannel, {
    startTransCode({ transCodeCropInfo }) {
      job.abort()
      job = new AbortController()
      void run(transCodeCropInfo, job.signal)
    },
    stop() {
      job.abort()
    },
  })
}

const becomesPhoto = ({ targetPath }: TransCodeCropInfo) => /\.(png|jpe?g)$/i.test(targetPath)

const losesSound = async (item: TransCodeCropInfo) =>
  !becomesPhoto(item) && !(await isPhoto(item.path)) && (await readFilm(item.path, isSoundLost))

/** Those that cannot be read, each with the reason. */
async function unreadable(
  items: readonly TransCodeCropInfo[],
  signal: AbortSignal,
): Promise<readonly (readonly [index: number, error: unknown])[]> {
  const failures: [number, unknown][] = []
  const waiting = items.entries()
  async function check() {
    for (const [index, { path }] of waiting) {
      if (signal.aborted) return
      try {
        if (!(await isPhoto(path))) await checkFilm(path)
      } catch (error) {
        failures.push([index, error])
      }
    }
  }
  await Promise.all(Array.from({ length: checksAtOnce }, check))
  return failures.sort(([one], [other]) => one - other)
}

/** Describes the new file, which needs no crop any more. */
async function transcode(item: TransCodeCropInfo, work: Work): Promise<TransCodeCropInfo> {
  const make = becomesPhoto(item) ? slotPhoto : (await isPhoto(item.path)) ? stillFilm : cutFilm
  const { width, height, length } = (await copyWhole(item, work)) ?? (await make(item, work))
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
