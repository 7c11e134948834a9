/**
 * Uploads: a client with an upload token may PUT one file to its URL, also repeatedly; from then on
 * the file can be read under its own name.
 */

import { createWriteStream, readdirSync, unlinkSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { ReadableStream } from 'node:stream/web'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { cors } from 'hono/cors'
import type { User } from '#sample_server/accounts.ts'
import { type OwnAddress, ownPage } from '#sample_server/addresses.ts'
import { Refusal } from '#sample_server/calls.ts'
import { randomToken } from '#sample_server/tokens.ts'
import type { Upload, World } from '#sample_server/world.ts'
import { renamePatiently } from '../scripts/patient_files.js'

export const maxFilmMaterials = 20
export const maxUploadMegabytes = 500

const hour = 60 * 60 * 1000

/** Issues the upload token for one file. */
export function openUpload({ uploads }: World, user: User | null, extension = ''): string {
  const ticket = randomToken()
  const fileName = randomToken() + extension
  uploads.set(ticket, {
    userId: user?.id ?? null,
    fileName,
    until: Date.now() + hour,
    arrived: false,
  })
  return ticket
}

/** The address for reading a file by its name, or for uploading it with its ticket. */
export const uploadAddress = (name: string): OwnAddress => ownPage(`/uploads/${name}`)

/** An upload from before the login belongs to everybody who has its ticket. */
export const belongsTo = ({ userId }: Upload, user: User | null) =>
  userId === null || userId === user?.id

/** The file that came with a ticket of this user. */
export function arrivedUpload({ uploads }: World, user: User | null, ticket: unknown): Upload {
  const upload = typeof ticket === 'string' ? uploads.get(ticket) : undefined
  if (!upload?.arrived || !belongsTo(upload, user)) throw new Refusal(404, '文件尚未上传')
  return upload
}

const partEnding = '.part'

/** Deletes the partial files of uploads that were running when the server ended. */
export function deleteParts(folder: string): void {
  for (const name of readdirSync(folder)) {
    if (name.endsWith(partEnding)) unlinkSync(join(folder, name))
  }
}

export function uploadSite({ uploads, uploadFolder }: World): Hono {
  const site = new Hono().use('/uploads/*', cors())
  site.put('/uploads/:ticket', async ({ req, json }) => {
    const ticket = req.param('ticket')
    const upload = uploads.get(ticket)
    if (!upload || upload.until < Date.now()) return json({ result: 404 }, 404)
    const file = join(uploadFolder, upload.fileName)
    const part = `${file}.${randomToken()}${partEnding}`
    const body = (req.raw.body ?? new Blob().stream()) as ReadableStream
    try {
      await pipeline(Readable.fromWeb(body), createWriteStream(part))
      await renamePatiently(part, file)
    } finally {
      await rm(part, { force: true })
    }
    upload.arrived = true
    return json({ result: 1, uploadToken: ticket })
  })
  site.get(
    '/uploads/*',
    serveStatic({
      root: uploadFolder,
      rewriteRequestPath: (path) => path.slice('/uploads'.length),
    }),
  )
  return site
}
