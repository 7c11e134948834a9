/** Uploads files of the user's computer into the phone's album. */

import type { AlbumFolderService } from '#host/device/native/album_contract.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { Notifier } from '#toolkit/notifier.ts'

export interface AlbumUpload {
  readonly file: File
  /** The name of its album; empty for none. */
  readonly album: string
}

export interface Progress {
  readonly total: number
  readonly kept: number
  /** Why the others were refused, a sentence for each. */
  readonly failures: readonly string[]
  /** How much of the current file has been uploaded, from 0 to 1. */
  readonly fraction: number
}

export interface AlbumUploads {
  /** Null before the first files, and once the user has closed the message. */
  readonly progress: Notifier<Progress | null>
  upload(files: readonly AlbumUpload[]): void
}

const nothing: Progress = { total: 0, kept: 0, failures: [], fraction: 0 }
const pieceSize = 4 * 1024 ** 2

export const isOver = ({ total, kept, failures }: Progress) => kept + failures.length === total

export function openAlbumUploads(album: AlbumFolderService): AlbumUploads {
  const progress = new Notifier<Progress | null>(null)
  const queue = new SerialQueue()

  function change(next: (current: Progress) => Partial<Progress>) {
    const current = progress.value ?? nothing
    progress.value = { ...current, ...next(current) }
  }

  async function send(file: File): Promise<string> {
    const uploadId = crypto.randomUUID()
    let start = 0
    do {
      const piece = await file.slice(start, start + pieceSize).arrayBuffer()
      await album.receive(uploadId, new Uint8Array(piece))
      start += pieceSize
      change(() => ({ fraction: Math.min(1, start / file.size) }))
    } while (start < file.size)
    return uploadId
  }

  async function uploadOne({ file, album: albumName }: AlbumUpload) {
    const fail = (reason: string) =>
      change(({ failures }) => ({ failures: [...failures, `${file.name} ${reason}`], fraction: 0 }))
    try {
      const isKept = mayBeMedia(file) && (await album.keep(await send(file), albumName, file.name))
      if (isKept) change(({ kept }) => ({ kept: kept + 1, fraction: 0 }))
      else fail('不是可用的照片或视频')
    } catch (error) {
      console.error(error)
      fail('没有放进去')
    }
  }

  return {
    progress,
    upload(files) {
      if (files.length === 0) return
      if (progress.value && isOver(progress.value)) progress.value = null
      change(({ total }) => ({ total: total + files.length }))
      for (const file of files) void queue.run(() => uploadOne(file))
    },
  }
}

/**
 * Skips the upload of files that the browser knows to be something else. The device checks the
 * others.
 */
const mayBeMedia = ({ type }: File) => type === '' || /^(image|video)\//.test(type)
