/**
 * Lists, downloads, uploads, renames and deletes the phone's files for the browser. Any path that
 * the phone allows can be used, since testers must be able to look everywhere.
 */

import type { FileModel } from '#packages/q_debug_tools/contract.ts'
import { listAllDirs, listDirectory } from '#packages/q_debug_tools/src/fileexplorer/file_model.ts'
import { debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import {
  AbsAppHandler,
  error,
  jsonBody,
  messageOf,
  notFound,
  ok,
} from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { hostReply, uploadsOf } from '#packages/q_debug_tools/src/webserver/host_replies.ts'
import { fileReply, lookupMime } from '#packages/q_debug_tools/src/webserver/static_handler.ts'
import { contentTypeOf } from '#platform/content_types.ts'
import { directories, files } from '#platform/files.ts'
import type { UploadedFile } from '#platform/sockets.ts'
import { type JsonMap, text, texts } from '#toolkit/json_reader.ts'

/**
 * Keeps no state: each route reads its parameters or body and passes them to a function below.
 */
export class FileHandler extends AbsAppHandler {
  constructor() {
    super('/api/file/')
    const { router } = this
    router.get('/list', ({ req }) => list(pathParameter(req.raw)))
    router.get('/download', ({ req }) => download(pathParameter(req.raw)))
    router.post('/delete', async ({ req }) => deleteAll(await jsonBody(req.raw)))
    router.post('/upload', ({ req }) => upload(req.raw))
    router.post('/rename', async ({ req }) => rename(await jsonBody(req.raw)))
    router.get('/read/*', ({ req }) => read(req.raw))
    router.get('/type', ({ req }) => typeOf(pathParameter(req.raw)))
    router.post('/save', ({ req }) => save(req.raw))
    router.all('*', () => notFound())
  }
}

/** Decodes the path a second time, since the browser's page encodes it twice. */
function pathParameter({ url }: Request, name = 'path'): string {
  // searchParams decodes once and decodeEscapes() again, so `a%2520b` becomes `a%20b` and then `a
  // b`. A missing parameter gives an empty text, which the callers treat as not given.
  return decodeEscapes(new URL(url).searchParams.get(name) ?? '')
}

function decodeEscapes(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text // a name may hold a percent sign
  }
}

/**
 * `/x/logs` gives `logs`, a path that ends in a slash gives an empty name, and one without a slash
 * is returned whole.
 */
const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1)

async function list(path: string): Promise<Response> {
  const answer = (dir: string, found: readonly FileModel[]) => ok({ files: found, dir })
  if (!path) return answer('/', listAllDirs())
  try {
    // A path that does not exist and one that is a file both get 404.
    if (!(await files.info(path))?.isDirectory) return notFound()
    return answer(path, await listDirectory(path))
  } catch (failure) {
    return error(messageOf(failure))
  }
}

async function download(path: string): Promise<Response> {
  const info = path ? await files.info(path) : null
  if (!info) return notFound()
  if (!info.isDirectory) return attachment(nameOf(path), { path })
  // The time in milliseconds keeps the archives of successive downloads apart. `AppDir` stands in
  // when the path ends in a slash and so has no name.
  const name = `${nameOf(path) || 'AppDir'}_zip_${Date.now()}.zip`
  const archive = `${directories.temporary}/${name}`
  try {
    await files.archive(path, archive)
  } catch (failure) {
    return error(messageOf(failure))
  }
  // Marked as temporary so that the archive is deleted after it has been sent. A file of the phone
  // itself must never get this mark.
  return attachment(name, { path: archive, isTemporary: true })
}

/**
 * The reply only names the file, whose bytes are not read here. A header cannot carry every
 * letter, so the name is escaped: `ü.txt` becomes `%C3%BC.txt`, and a quotation mark becomes `%22`
 * and cannot end the quoted name.
 */
const attachment = (name: string, bodyFile: { path: string; isTemporary?: boolean }) =>
  hostReply(
    { bodyFile },
    {
      headers: {
        'content-type': 'application/octet-stream',
        'Content-Disposition': `attachment; filename="${encodeURI(name)}"`,
      },
    },
  )

async function deleteAll(body: JsonMap): Promise<Response> {
  const path = text(body, 'path')
  // A single `path` takes precedence over `pathList`. With neither, nothing is deleted and both
  // lists in the reply are empty.
  const paths = path === null ? (texts(body, 'pathList') ?? []) : [path]
  const successTask: string[] = []
  const failedTask: string[] = []
  for (const each of paths) {
    // The phone refuses paths outside its own folders.
    const info = await files.info(each).catch(() => null)
    // A path that is given twice ends up in both lists, since it is gone by the second time.
    if (info) {
      debugPrint(`delete ${info.isDirectory ? 'directory' : 'file'}: ${each}`)
      await files.remove(each)
      successTask.push(each)
    } else {
      debugPrint(`delete failed, file not found: ${each}`)
      failedTask.push(each)
    }
  }
  return ok({ successTask, failedTask })
}

async function upload(request: Request): Promise<Response> {
  const folder = pathParameter(request)
  if (!folder) {
    debugPrint('upload failed, request params invalid.')
    return error("'path' not specified")
  }
  const info = await files.info(folder)
  // Only an existing file is refused as the destination; a folder that is not there yet passes
  // this check.
  if (info && !info.isDirectory) return error('dest path is file')
  // The phone has already stored the files at temporary paths, so what remains is to move those of
  // the right field.
  const sent = uploadsOf(request).filter(({ field }) => field === 'file')
  const replaces = pathParameter(request, 'replace').toLowerCase() === 'true'
  try {
    if (!sent.length) throw new TypeError('there is no file')
    // One after the other, so that the second of two files with the same name sees the first:
    // without `replace` they become a.txt and a-1.txt. If one fails, those before it stay in
    // place.
    for (const file of sent) await keep(file, folder, replaces)
    return ok()
  } catch (failure) {
    debugPrint(`upload failed, ${messageOf(failure)}`)
    return error(messageOf(failure))
  }
}

/**
 * Moves an uploaded file to its place. It is complete by now, so that an old file is never lost.
 */
async function keep({ path, fileName }: UploadedFile, folder: string, replaces: boolean) {
  // Cuts at slashes and backslashes, so that a name such as `../../b.txt` cannot lead out of the
  // folder.
  let name = fileName.split(/[\\/]/).at(-1) ?? ''
  if (['', '.', '..'].includes(name)) throw new TypeError(`"${fileName}" is no name of a file`)
  // Tries a.txt, a-1.txt, a-1-1.txt and so on until a name is free. With `replaces` an existing
  // file is overwritten, but a folder of that name never is, and the upload moves on to the next
  // name.
  for (;;) {
    const target = `${folder}/${name}`
    const there = await files.info(target)
    if (!there || (replaces && !there.isDirectory)) {
      debugPrint(`save file to ${target}...`)
      await files.rename(path, target)
      debugPrint(`save file to ${target} complete`)
      return
    }
    // The first dot counts, so `a.tar.gz` becomes `a-1.tar.gz`. A name that starts with a dot is
    // extended at its end: `.env` becomes `.env-1`.
    const dot = name.indexOf('.')
    name = dot > 0 ? `${name.slice(0, dot)}-1${name.slice(dot)}` : `${name}-1`
  }
}

async function rename(body: JsonMap): Promise<Response> {
  const path = text(body, 'path') ?? ''
  const newPath = text(body, 'newPath') ?? ''
  if (!path || !(await files.info(path))) return error(`rename failed, file not exist: ${path}`)
  // Needed because files.rename() replaces an existing file, which keep() relies on for its own
  // purpose.
  if (await files.info(newPath)) return error(`rename failed, file exist: ${newPath}`)
  try {
    await files.rename(path, newPath)
    return ok()
  } catch (failure) {
    return error(`rename failed, ${messageOf(failure)}`)
  }
}

async function read(request: Request): Promise<Response> {
  const { pathname } = new URL(request.url)
  // The path keeps its own leading slash: `/api/file/read//logs/a.txt` gives `/logs/a.txt`. The
  // first `/read/` is that of the route, so a folder called `read` further on does no harm. Unlike
  // a query parameter, the pathname is still encoded and is decoded only once.
  const path = decodeEscapes(pathname.slice(pathname.indexOf('/read/') + '/read/'.length))
  const info = await files.info(path)
  if (!info || info.isDirectory) return notFound(`File ${path} Not Found`)
  // The request goes along for its headers, which ask for a range or name a cached version.
  return fileReply(request, path)
}

async function typeOf(path: string): Promise<Response> {
  if (!path) return notFound('path not specified')
  const info = await files.info(path)
  if (!info || info.isDirectory) {
    debugPrint(`file ${path} not found`)
    return notFound()
  }
  // The bytes are looked at only if the name tells no type, and the general type is the last
  // resort.
  const mime = contentTypeOf(path) ?? (await lookupMime(path)) ?? 'application/octet-stream'
  return ok({ size: info.size, mime })
}

async function save(request: Request): Promise<Response> {
  const path = pathParameter(request)
  if (!path) return notFound()
  debugPrint(`save file: ${path}`)
  try {
    // The body is the bare text of the file, not JSON, and takes the place of any earlier content.
    // It is read inside the try, so a failure to read it is answered like a failure to write.
    await files.writeText(path, await request.text())
    return ok()
  } catch (failure) {
    debugPrint(`save failed, ${messageOf(failure)}`)
    return error(messageOf(failure))
  }
}
