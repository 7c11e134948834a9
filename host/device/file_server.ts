/** Answers a request with a file from the disk: all of it, one range, or "not modified". */

import { open } from 'node:fs/promises'
import { Readable } from 'node:stream'
import { contentTypeOf } from '#platform/content_types.ts'

export async function answerWithFile(
  request: Request,
  place: string,
  cacheControl = 'no-cache',
): Promise<Response> {
  const file = await open(place).catch(() => null)
  const info = await file?.stat()
  if (!file || !info?.isFile()) {
    await file?.close()
    return new Response('There is no such file.', { status: 404 })
  }
  const { size, mtime, mtimeMs, ino } = info
  const tag = `"${ino.toString(36)}-${size.toString(36)}-${mtimeMs.toString(36)}"`
  const headers = new Headers({
    'Accept-Ranges': 'bytes',
    'Cache-Control': cacheControl,
    'Content-Type': contentTypeOf(place) ?? 'application/octet-stream',
    ETag: tag,
    'Last-Modified': mtime.toUTCString(),
  })
  const part = matchesIfRange(request, tag) ? partFor(request, size) : null
  const { start, end } = part ?? { start: 0, end: size }

  let status = part ? 206 : 200
  if (request.headers.get('if-none-match')?.includes(tag)) status = 304
  else if (part && start >= end) {
    status = 416
    headers.set('Content-Range', `bytes */${size}`)
  } else {
    headers.set('Content-Length', String(end - start))
    if (part) headers.set('Content-Range', `bytes ${start}-${end - 1}/${size}`)
    if (request.method !== 'HEAD' && start < end) {
      const content = file.createReadStream({ start, end: end - 1 }) // closes the file at its end
      return new Response(Readable.toWeb(content) as ReadableStream, { status, headers })
    }
  }
  await file.close()
  return new Response(null, { status, headers })
}

/**
 * `If-Range`: a client that asks for the rest of a file gets the whole file when it has changed.
 */
function matchesIfRange(request: Request, tag: string): boolean {
  return [null, tag].includes(request.headers.get('if-range'))
}

/**
 * A browser opens at most six connections per server, and back pressure keeps that of a paused
 * video open. So players get range replies of limited length, and request the next range.
 */
const portion = 2 * 1024 ** 2

/** The bytes from `start` up to, not including, `end`; null for the whole file. */
function partFor({ headers }: Request, size: number): { start: number; end: number } | null {
  const [, first = '', last = ''] = /^bytes=(\d*)-(\d*)$/.exec(headers.get('range') ?? '') ?? []
  if (first) {
    const start = Number(first)
    const isForPlayer = ['audio', 'video'].includes(headers.get('sec-fetch-dest') ?? '')
    const wanted = last ? Number(last) + 1 : size
    return { start, end: Math.min(wanted, size, isForPlayer ? start + portion : size) }
  }
  return last ? { start: Math.max(0, size - Number(last)), end: size } : null
}
