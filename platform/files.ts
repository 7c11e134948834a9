/**
 * The files of the app. Paths begin with one of the fixed roots below, whatever folder the host
 * keeps them in; nothing outside can be named. Missing parent folders are made on every write. The
 * codes of failures stand in `media_failure.ts`.
 */

import { deviceInfo } from '#platform/device_info.ts'
import { hostService, serviceContract } from '#platform/host_service.ts'

export const directories = {
  documents: '/documents',
  support: '/support',
  /** The host empties it whenever the app starts. */
  temporary: '/temporary',
  external: '/external',
  databases: '/databases',
} as const

export interface FileInfo {
  readonly size: number
  readonly isDirectory: boolean
  /** Milliseconds since 1970. */
  readonly createdAt: number
  readonly modifiedAt: number
  /** Also changes with the name and the rights of the file. */
  readonly changedAt: number
}

export interface FilesService {
  /** Null where there is nothing. */
  info(path: string): Promise<FileInfo | null>
  /** The names in a folder, sorted; empty where there is no folder. "/" holds the roots. */
  list(path: string): Promise<string[]>
  /** The whole file, or the bytes from `start` up to, not including, `end`. */
  read(path: string, start?: number, end?: number): Promise<Uint8Array>
  /** Replaces the file as a whole: a reader sees the old bytes or the new ones. */
  write(path: string, bytes: Uint8Array): Promise<void>
  append(path: string, bytes: Uint8Array): Promise<void>
  /** Writes from that byte on into a file that is still being made, or begins it. */
  writeAt(path: string, position: number, bytes: Uint8Array): Promise<void>
  makeDirectory(path: string): Promise<void>
  copy(from: string, to: string): Promise<void>
  /** Replaces a file that is there. */
  rename(from: string, to: string): Promise<void>
  /** Writes a ZIP archive of all files below a folder; their names begin with that of the folder. */
  archive(folder: string, to: string): Promise<void>
  /**
   * Deletes a file, or a folder with all that is in it; nothing there is fine too. Of a root only
   * the content goes.
   */
  remove(path: string): Promise<void>
  /** Bytes that can still be written. */
  freeSpace(): Promise<number>
}

export const filesChannel = serviceContract<FilesService>('plumo.host/files')

const service = hostService(filesChannel)

/** The address at which the page shows or plays a file; it answers byte ranges. */
function fileUrl(path: string): string {
  return deviceInfo().filesUrl + path.split('/').map(encodeURIComponent).join('/')
}

export const files = Object.assign(service, {
  url: fileUrl,
  /** For a picture that may change under its path: a page shows an address again as it was before. */
  latestUrl: (path: string) => `${fileUrl(path)}?${crypto.randomUUID()}`,
  exists: async (path: string) => (await service.info(path)) !== null,
  readText: async (path: string) => new TextDecoder().decode(await service.read(path)),
  writeText: (path: string, text: string) => service.write(path, new TextEncoder().encode(text)),
})
