/** Multipart form uploads: the files are streamed to the disk. */

import { randomUUID } from 'node:crypto'
import { createWriteStream } from 'node:fs'
import { mkdir } from 'node:fs/promises'
import type { IncomingMessage } from 'node:http'
import { pipeline } from 'node:stream/promises'
import busboy from 'busboy'
import type { Roots } from '#host/device/roots.ts'
import { directories } from '#platform/files.ts'
import type { UploadedFile } from '#platform/sockets.ts'
import { deletePatiently } from '../../scripts/patient_files.js'

/** Rejects, and leaves no partial file behind, where the form is truncated. */
export async function receiveUploads(
  request: IncomingMessage,
  roots: Roots,
): Promise<UploadedFile[]> {
  const uploads: UploadedFile[] = []
  const writing: Promise<void>[] = []
  const folder = `${directories.temporary}/uploads`
  await mkdir(roots.resolve(folder), { recursive: true })
  // Names keep their folders: the app decides which names it refuses.
  const form = busboy({ headers: request.headers, preservePath: true, defParamCharset: 'utf8' })
  form.on('file', (field, content, { filename }) => {
    const path = `${folder}/${randomUUID()}`
    uploads.push({ field, fileName: filename ?? '', path })
    const written = pipeline(content, createWriteStream(roots.resolve(path)))
    // Without this the form would wait for ever for its file to be read.
    written.catch((error) => form.destroy(error))
    writing.push(written)
  })
  try {
    // The connection stays open after a failure, so that the client can read the reply.
    await pipeline(request.iterator({ destroyOnReturn: false }), form)
    await Promise.all(writing)
    return uploads
  } catch (error) {
    await Promise.allSettled(writing)
    await discardUploads(uploads, roots)
    throw error
  }
}

/** Deletes the uploads that the app has not moved elsewhere. */
export async function discardUploads(
  uploads: readonly UploadedFile[],
  roots: Roots,
): Promise<void> {
  for (const { path } of uploads) await deletePatiently(roots.resolve(path))
}
