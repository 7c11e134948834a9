/** Serves a file of the phone, with ETag caching and range requests. */

import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { hostReply } from '#packages/q_debug_tools/src/webserver/host_replies.ts'
import { contentTypeOf } from '#platform/content_types.ts'
import { type FileInfo, files } from '#platform/files.ts'
import { md5Hex } from '#toolkit/md5_hex.ts'

/** In bytes. Up to this size the ETag is made of the content. */
const kContentTagLimit = 51_200
const week = 7 * 24 * 60 * 60 * 1000

/**
 * The order of the answers matters: a missing file or a directory gives 404, then a copy that the
 * browser already has gives 304, and only after that is a range considered. Rejects if the range
 * header cannot be read, since `spanOf` throws.
 */
export async function fileReply(request: Request, path: string): Promise<Response> {
  const info = await files.info(path)
  if (!info || info.isDirectory) return new Response('Not Found', { status: 404 })
  const tag = await tagOf(path, info)
  if (isKnown(request, tag, info)) return new Response(null, { status: 304 })

  const headers = new Headers({
    'access-control-allow-origin': '*',
    'content-length': String(info.size),
    'last-modified': httpDate(info.changedAt),
    'content-md5': tag,
    etag: tag,
    'accept-ranges': 'bytes',
    age: '0',
    'cache-control': 'no-cache',
    expires: httpDate(Date.now() + week),
  })
  const type = await lookupMime(path)
  if (type) headers.set('content-type', type)

  const range = request.headers.get('range')
  const span = range === null ? null : spanOf(range, info.size)
  // Also reached with a range header when it lists several ranges.
  if (!span) return hostReply({ bodyFile: { path } }, { status: 200, headers })
  debugPrint(`range: ${range}`)
  const { first, last } = span
  // With 100 bytes, `bytes=100-` gives first 100 and last 99, so nothing is left to send. Every
  // range of an empty file ends here too, as its last byte is -1.
  if (first > last) {
    return new Response(null, {
      status: 416,
      headers: { 'content-range': `bytes */${info.size}` },
    })
  }
  // `last` is inclusive, but the end of `bodyFile` is not. For `bytes=0-99` the length is 100 and
  // the end is 100.
  headers.set('content-range', `bytes ${first}-${last}/${info.size}`)
  headers.set('content-length', String(last - first + 1))
  return hostReply({ bodyFile: { path, start: first, end: last + 1 } }, { status: 206, headers })
}

/** The type by the first bytes of the file, or else by its name. */
export async function lookupMime(path: string): Promise<string | undefined> {
  const start = await files.read(path, 0, 12)
  // Each byte becomes one character with the same code, so that the patterns can match raw bytes
  // such as `\xff`.
  const letters = String.fromCharCode(...start)
  const signature = signatures.find(([beginning]) => beginning.test(letters))
  return signature?.[1] ?? contentTypeOf(path)
}

/**
 * The `s` flag of the mp4 pattern lets the four leading bytes be anything, even 10, which is a
 * line break.
 */
const signatures: readonly (readonly [RegExp, string])[] = [
  [/^%PDF/, 'application/pdf'],
  [/^%!/, 'application/postscript'],
  [/^GIF8[79]a/, 'image/gif'],
  [/^\xff\xd8/, 'image/jpeg'],
  [/^\x89PNG/, 'image/png'],
  [/^(II\*\0|MM\0\*)/, 'image/tiff'],
  [/^....ftyp/s, 'video/mp4'],
  [/^glTF/, 'model/gltf-binary'],
]

async function tagOf(path: string, { size, modifiedAt }: FileInfo): Promise<string> {
  const version = `${size}-${modifiedAt}`
  // Large files are not read for their tag, which changes only with the size or the time of
  // modification.
  if (size >= kContentTagLimit) return md5Hex(version)
  try {
    return md5Hex(await files.read(path))
  } catch {
    // A file that cannot be read still gets a tag, here the unhashed version.
    return version
  }
}

/**
 * `if-none-match` alone decides when it is present. Without either header the date is NaN, the
 * comparison is false and the file is sent.
 */
function isKnown({ headers }: Request, tag: string, { changedAt }: FileInfo): boolean {
  const known = headers.get('if-none-match')
  if (known !== null) return known === tag
  const since = Date.parse(headers.get('if-modified-since') ?? '')
  // HTTP dates have whole seconds. A change at 1500 ms is sent as second 1 and comes back as 1000,
  // so the comparison needs 1000, not 1500.
  return changedAt - (changedAt % 1000) <= since
}

/** Null for multiple ranges, which are answered with the whole file. */
function spanOf(range: string, size: number): { first: number; last: number } | null {
  const [, spans = ''] = range.split('=')
  if (spans.includes(',')) return null
  // An open end such as `bytes=5-` gives an empty string for `last` and means up to the end of the
  // file. Undefined means that the pattern did not match.
  const [, first, last] = /^(\d*)-(\d*)$/.exec(spans.trim()) ?? []
  if (first === undefined || last === undefined) throw new TypeError(`"${range}" is no range`)
  return { first: Number(first), last: Math.min(last ? Number(last) : size - 1, size - 1) }
}

const httpDate = (time: number) => new Date(time).toUTCString()
