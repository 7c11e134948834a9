/** Multipart form uploads: the files are streamed to the disk. */

import { randomUUID } from 'node:crypto'
import { createWriteStream } from 'node:fs'
import { mkdir, rm } from 'node:fs/promises'
import type { IncomingMessage } from 'node:http'
import { pipeline } from 'node:stream/promises'
import busboy from 'busboy'
import type { Roots } from '#host/device/roots.ts'
import { directories } from '#platform/files.ts'
import type { UploadedFile } from '#platform/sockets.ts'

/** Rejects, and leaves no partial file behind, where the form is truncated. */
export async function receiveUploads(
  request: IncomingMessage,
  roots: Roots,
): Promise<UploadedFile[]> {
  const uploads: UploadedFile[] = []
  const writing: Promise<void>[] = []
  const folder = `${directories.temporary}/uploads`
  await mkdir(roots.resolve(folder), { recursive: true })
  // With their folders: which names are refused is the app's to decide.
  const form = busboy({ headers: request.headers, preservePath: true, defParamCharset: 'utf8' })
  form.on('file', (field, content, { filename }) => {
    const path = `${folder}/${randomUUID()}`
    uploads.push({ field, fileName: filename ?? '', path })
    const written = pipeline(content, createWriteStream(roots.resolve(path)))
    // Otherwise the form would wait for ever for somebody to read this file.
    written.catch((error) => form.destroy(error))
    writing.push(written)
  })
  try {
    // A sender whose files find no room has to read that.
    await pipeline(request.iterator({ destroyOnReturn: false }), form)
    await Promise.all(writing)
    return uploads
  } catch (error) {
    await Promise.allSettled(writing)
    await discardUploads(uploads, roots)
    throw error
  }
}

/** Those that the app has moved elsewhere stay. */
export async function discardUploads(
  uploads: readonly UploadedFile[],
  roots: Roots,
): Promise<void> {
  for (const { path } of uploads) await rm(roots.resolve(path), { force: true })
}
