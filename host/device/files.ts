/** The files of the app, below the fixed roots. */

import {
  appendFile,
  constants,
  cp,
  mkdir,
  open,
  readdir,
  stat,
  statfs,
  writeFile,
} from 'node:fs/promises'
import { dirname, sep } from 'node:path'
import { withoutDatabases } from '#host/device/database.ts'
import type { DeviceService } from '#host/device/device_context.ts'
import { replaceFile } from '#host/device/replace_file.ts'
import { writeArchive } from '#host/device/write_archive.ts'
import { type FilesService, filesChannel } from '#platform/files.ts'
import { serveHostService } from '#platform/host_service.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { deletePatiently, renamePatiently } from '../../scripts/patient_files.js'

/**
 * Methods take paths as the app knows them, resolve them through `roots` and work on the real file
 * system. `write`, `copy` and `archive` hand a part path to `replaceFile`, while `append` and
 * `writeAt` change the file in place.
 */
export const serveFiles: DeviceService = ({ roots }, link) => {
  /** The folder of the roots can be looked at, but not changed. */
  const resolveForReading = (path: string) => (path === '/' ? roots.folder : roots.resolve(path))

  /** Failures name the paths that the app knows, not the place on this computer. */
  const toldToApp =
    <Values extends unknown[], Result>(method: (...values: Values) => Promise<Result>) =>
    async (...values: Values): Promise<Result> => {
      try {
        // The `await` matters: a bare promise would be returned before it rejects, and the catch
        // below would not see the failure.
        return await method(...values)
      } catch (error) {
        if (!isSystemError(error)) throw error
        // With the roots in `/tmp/x/roots`, `open '/tmp/x/roots/documents/a'` becomes `open
        // '/documents/a'`. The longer folder goes first: removing `/tmp/x` before it would leave
        // `/roots/documents/a`.
        const message = error.message
          .replaceAll(roots.folder, '')
          .replaceAll(dirname(roots.folder), '')
          .replaceAll(sep, '/')
        throw new PlatformException(error.code, message)
      }
    }

  const service: FilesService = {
    info: toldToApp(async (path) => {
      const found = await nothingAs(null, stat(resolveForReading(path)))
      // A missing file stays null here. The times are cut to whole milliseconds because `stat`
      // gives fractions.
      return (
        found && {
          size: found.size,
          isDirectory: found.isDirectory(),
          createdAt: Math.trunc(found.birthtimeMs),
          modifiedAt: Math.trunc(found.mtimeMs),
          changedAt: Math.trunc(found.ctimeMs),
        }
      )
    }),
    list: toldToApp(async (path) => {
      // A missing folder, or a path that leads to a file, lists as empty.
      const names = await nothingAs([], readdir(resolveForReading(path)))
      // `readdir` promises no order. The sort compares code units, so `B` comes before `a`.
      return names.sort()
    }),
    read: toldToApp(async (path, start, end) => {
      const file = await open(roots.resolve(path))
      try {
        const first = start ?? 0
        if (first === 0 && (end ?? null) === null) return await file.readFile()
        const { size } = await file.stat()
        // `end` is exclusive and cut to the size: from 10 to 50 in a file of 30 bytes gives 20. A
        // start beyond the end gives an empty buffer, not a negative length.
        const bytes = Buffer.alloc(Math.max(0, Math.min(end ?? size, size) - first))
        const { bytesRead } = await file.read(bytes, 0, bytes.length, first)
        // Fewer bytes may arrive than were asked for, as when the file has shrunk since `stat`;
        // the unfilled zeros must not reach the app.
        return bytes.subarray(0, bytesRead)
      } finally {
        await file.close()
      }
    }),
    write: toldToApp((path, bytes) => replaceFile(path, roots, (part) => writeFile(part, bytes))),
    append: toldToApp(async (path, bytes) => {
      const place = roots.resolve(path)
      await mkdir(dirname(place), { recursive: true })
      await appendFile(place, bytes)
    }),
    writeAt: toldToApp(async (path, position, bytes) => {
      const place = roots.resolve(path)
      await mkdir(dirname(place), { recursive: true })
      // There is no `O_TRUNC`, so the bytes outside the written range keep their content.
      const file = await open(place, constants.O_CREAT | constants.O_WRONLY)
      try {
        // A disk that is nearly full accepts some of the bytes and refuses only the rest: a partial
        // write.
        for (let written = 0; written < bytes.length; ) {
          const rest = bytes.length - written
          // If 4 of 10 bytes fit, the next round asks for the other 6 at `position + 4`, and its
          // rejection reports the full disk.
          written += (await file.write(bytes, written, rest, position + written)).bytesWritten
        }
      } finally {
        await file.close()
      }
    }),
    makeDirectory: toldToApp(async (path) => {
      await mkdir(roots.resolve(path), { recursive: true })
    }),
    copy: toldToApp((from, to) => {
      // A throw from `resolve` is synchronous here, but `toldToApp` makes the call within its try
      // and catches it as well.
      const source = roots.resolve(from)
      // Copy-on-write file systems clone the file (reflink), which takes no time.
      const mode = constants.COPYFILE_FICLONE
      return replaceFile(to, roots, (part) => cp(source, part, { recursive: true, mode }))
    }),
    rename: toldToApp(async (from, to) => {
      const [source, target] = [roots.resolve(from), roots.resolve(to)]
      await mkdir(dirname(target), { recursive: true })
      // Both paths are named, because the rename takes the source away and may replace the target.
      await withoutDatabases([source, target], () => renamePatiently(source, target))
    }),
    archive: toldToApp((folder, to) =>
      replaceFile(to, roots, (part) => writeArchive(resolveForReading(folder), part)),
    ),
    remove: toldToApp(async (path) => {
      const place = roots.resolve(path)
      await withoutDatabases([place], () => deletePatiently(place, { recursive: true }))
      // A folder directly below `roots.folder` is a fixed root: removing it empties it, and the
      // folder itself is made again.
      const isRoot = dirname(place) === roots.folder
      if (isRoot) await mkdir(place)
    }),
    freeSpace: toldToApp(async () => {
      const { bavail, bsize } = await statfs(roots.folder)
      return bavail * bsize
    }),
  }

  serveHostService(filesChannel, link, service)
}

/** The result of `stat`, or `nothing` where there is no such file or folder. */
async function nothingAs<Nothing, Found>(
  nothing: Nothing,
  look: Promise<Found>,
): Promise<Nothing | Found> {
  try {
    return await look
  } catch (error) {
    // `ENOTDIR` comes where a parent in the path is a file, so nothing can exist below it.
    if (isSystemError(error) && ['ENOENT', 'ENOTDIR'].includes(error.code)) return nothing
    throw error
  }
}

function isSystemError(error: unknown): error is Error & { readonly code: string } {
  return error instanceof Error && 'code' in error && typeof error.code === 'string'
}
