/**
 * Exports films: encodes, uploads and puts them into the album, and reports the progress to the
 * app.
 */

import type { MessageInitShape } from '@bufbuild/protobuf'
import { addToAlbum } from '#host/engine/compositor/add_to_album.ts'
import type { Film } from '#host/engine/compositor/film.ts'
import { uploadFilm } from '#host/engine/compositor/upload_film.ts'
import { writeDrawnFilm } from '#host/engine/compositor/write_film.ts'
import { failureOf } from '#host/engine/media/media_error.ts'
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

export class Exporter {
  private readonly app
  private job = new AbortController()
  private running = 0

  constructor(link: HostLink) {
    this.app = appService(VideoExportCallback, link)
  }

  get isRunning(): boolean {
    return this.running > 0
  }

  /** Ends with exactly one report, unless it is cancelled. A new export cancels the running one. */
  start(film: Film, uploadAddress: string): void {
    this.cancel()
    this.job = new AbortController()
    this.running += 1
    void this.run(film, uploadAddress, this.job.signal).finally(() => {
      this.running -= 1
    })
  }

  cancel(): void {
    this.job.abort()
  }

  private async run(film: Film, uploadAddress: string, signal: AbortSignal): Promise<void> {
    const path = `${folder}/${exportName()}.mp4`
    let encodeStatus = ClipStatusType.Clip_Failed
    try {
      const progress = this.progressReports(signal)
      await writeDrawnFilm(film, path, signal, (share) => progress({ encodePercent: share }))
      encodeStatus = ClipStatusType.Clip_Success
      const uploadToken = await uploadFilm(path, uploadAddress, signal, (share) =>
        progress({ encodePercent: 1, uploadPercent: share }),
      )
      signal.throwIfAborted()
      const outputPath = await addToAlbum(path)
      const uploadStatus = ClipStatusType.Clip_Success
      this.end({ encodeStatus, uploadStatus, outputPath, uploadToken }, signal)
    } catch (error) {
      await files.remove(path).catch(() => {}) // nobody asks for it any more
      if (signal.aborted) return
      console.error('The film cannot be exported:', error)
      const isWritten = encodeStatus === ClipStatusType.Clip_Success
      const uploadStatus = isWritten ? ClipStatusType.Clip_Failed : ClipStatusType.Clip_Idle
      this.end({ encodeStatus, uploadStatus, failure: failureOf(error) }, signal)
    }
  }

  private end(status: MessageInitShape<typeof ClipPostStatusRequestSchema>, signal: AbortSignal) {
    if (!signal.aborted) this.app.clipPostTaskStatus(status).catch(console.error)
  }

  private progressReports(signal: AbortSignal) {
    let reported = Number.NEGATIVE_INFINITY
    return (progress: MessageInitShape<typeof ClipPostProgressRequestSchema>) => {
      const isWhole = progress.encodePercent === 1
      if (signal.aborted) return
      if (!isWhole && performance.now() - reported < millisecondsBetweenReports) return
      reported = performance.now()
      this.app.clipPostTaskProgress(progress).catch(console.error)
    }
  }
}

/** As the phone's own camera names its films. */
function exportName(): string {
  const time = new Date()
  const part = (value: number) => String(value).padStart(2, '0')
  const day = `${time.getFullYear()}${part(time.getMonth() + 1)}${part(time.getDate())}`
  return `VID_${day}_${part(time.getHours())}${part(time.getMinutes())}${part(time.getSeconds())}`
}
