/**
 * Exports films: encodes, uploads and puts them into the album, and reports the progress to the
 * app.
 */

import type { MessageInitShape } from '@bufbuild/protobuf'
import { addToAlbum } from '#host/engine/compositor/add_to_album.ts'
import type { Film } from '#host/engine/compositor/film.ts'
import { UploadRefusal, uploadFilm } from '#host/engine/compositor/upload_film.ts'
import { writeDrawnFilm } from '#host/engine/compositor/write_drawn_film.ts'
import { engineFailureOf } from '#host/engine/media/media_error.ts'
import { directories, files } from '#platform/files.ts'
import type { HostLink } from '#platform/host_link.ts'
import { appService } from '#platform/rpc.ts'
import {
  type ClipPostProgressRequestSchema,
  type ClipPostStatusRequestSchema,
  ClipStatusType,
  VideoExportCallback,
} from '#proto/gen/video_export_pb.js'

const millisecondsBetweenReports = 100
/** Outside the project's folder, which the app deletes after the export. */
const folder = `${directories.temporary}/exports`

export interface Upload {
  /** The upload address that the server has granted. */
  readonly address: string
  /** The film that an earlier export has written; empty for none. */
  readonly filmPath: string
}

export class Exporter {
  private readonly app
  private job = new AbortController()
  private running = 0
  /** A written film that could not be uploaded. It stays for another try. */
  private unsent = ''

  constructor(link: HostLink) {
    this.app = appService(VideoExportCallback, link)
  }

  get isRunning(): boolean {
    return this.running > 0
  }

  /** Ends with exactly one report, unless it is cancelled. A new export cancels the running one. */
  start(film: Film, upload: Upload): void {
    if (this.unsent === upload.filmPath) this.unsent = ''
    this.cancel()
    this.job = new AbortController()
    this.running += 1
    void this.run(film, upload, this.job.signal).finally(() => {
      this.running -= 1
    })
  }

  cancel(): void {
    this.job.abort()
    if (this.unsent) void discard(this.unsent)
    this.unsent = ''
  }

  private async run(film: Film, upload: Upload, signal: AbortSignal): Promise<void> {
    const sessionId = upload.address
    let path = upload.filmPath
    let isWritten = false
    try {
      const progress = this.progressReports(sessionId, signal)
      isWritten = path !== '' && (await files.exists(path))
      // At once, so that the app knows that reports name their exports.
      progress({ encodePercent: isWritten ? 1 : 0 })
      if (!isWritten) {
        path = `${folder}/${exportName()}.mp4`
        await writeDrawnFilm(film, path, signal, (share) => progress({ encodePercent: share }))
        isWritten = true
      }
      const uploadToken = await uploadFilm(path, upload.address, signal, (share) =>
        progress({ encodePercent: 1, uploadPercent: share }),
      )
      signal.throwIfAborted()
      const outputPath = await addToAlbum(path)
      const { Clip_Success } = ClipStatusType
      const end = { encodeStatus: Clip_Success, uploadStatus: Clip_Success }
      this.end({ ...end, outputPath, uploadToken, sessionId }, signal)
    } catch (error) {
      if (signal.aborted) return discard(path)
      console.error('The film cannot be exported:', error)
      if (!isWritten) return this.end({ ...notWritten(error), sessionId }, signal)
      this.unsent = path
      this.end({ ...notUploaded(error), outputPath: path, sessionId }, signal)
    }
  }

  private end(status: MessageInitShape<typeof ClipPostStatusRequestSchema>, signal: AbortSignal) {
    if (!signal.aborted) this.app.clipPostTaskStatus(status).catch(console.error)
  }

  private progressReports(sessionId: string, signal: AbortSignal) {
    let reported = Number.NEGATIVE_INFINITY
    return (progress: MessageInitShape<typeof ClipPostProgressRequestSchema>) => {
      const isWhole = progress.encodePercent === 1
      if (signal.aborted) return
      if (!isWhole && performance.now() - reported < millisecondsBetweenReports) return
      reported = performance.now()
      this.app.clipPostTaskProgress({ ...progress, sessionId }).catch(console.error)
    }
  }
}

/** Deletes a film that is no longer needed, unless it lies in the album. */
async function discard(path: string): Promise<void> {
  if (path.startsWith(`${folder}/`)) await files.remove(path).catch(() => {})
}

const notWritten = (error: unknown) => ({
  encodeStatus: ClipStatusType.Clip_Failed,
  uploadStatus: ClipStatusType.Clip_Idle,
  failure: engineFailureOf(error),
  error: String(error),
})

const notUploaded = (error: unknown) => ({
  encodeStatus: ClipStatusType.Clip_Success,
  uploadStatus: ClipStatusType.Clip_Failed,
  ...(error instanceof UploadRefusal && { refusal: error.reason }),
  error: String(error),
})

/** As the phone's own camera names its films. */
function exportName(): string {
  const time = new Date()
  const part = (value: number) => String(value).padStart(2, '0')
  const day = `${time.getFullYear()}${part(time.getMonth() + 1)}${part(time.getDate())}`
  return `VID_${day}_${part(time.getHours())}${part(time.getMinutes())}${part(time.getSeconds())}`
}
