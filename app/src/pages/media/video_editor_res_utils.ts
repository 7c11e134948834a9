/**
 * The files of the editor's projects. Each project has a folder with subfolders for kinds of files.
 */

import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import { reportFailure, reportingFailure } from '#app/logger/produce_report/produce_report_util.ts'
import * as QLog from '#app/utils/q_log.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { directories, files } from '#platform/files.ts'
import { LinkBrokenError } from '#platform/host_link.ts'
import { changed } from '#proto/changed.ts'
import type { Media } from '#proto/gen/media_pb.js'

export enum VideoEditorResType {
  /** Pictures of the app that replace lost media, and pictures of texts. */
  Assets = 'assets',
  /** Clips, recordings, covers and the pictures of subtitles. */
  Track = 'track',
  Music = 'music',
  Filter = 'filter',
  Effect = 'effect',
}

const projectsFolder = `${directories.documents}/videoeditor`

/** Files that belong to no project yet are kept under "tmp". */
type ProjectFolder = bigint | 'tmp'

const getProjectResPath = (project: ProjectFolder) => `${projectsFolder}/${project}`

/** The ids of the projects that have files. */
export async function projectsWithFiles(): Promise<bigint[]> {
  const names = await files.list(projectsFolder)
  return names.filter((name) => /^\d+$/.test(name)).map(BigInt)
}

export const getSavePath = (type: VideoEditorResType, project: ProjectFolder = 'tmp') =>
  `${getProjectResPath(project)}/res/${type}`

const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1)

/**
 * Copies media into the project's folder, and returns them with their new paths. `addResID` makes a
 * new copy for each, as recordings need it. Rejects if one of them cannot be copied.
 */
export const saveMediaToApp = (
  medias: readonly Media[],
  projectId: bigint,
  { addResID = false } = {},
): Promise<readonly Media[]> =>
  reportingFailure('VideoEditorResUtils', 'saveMediaToApp', takeAllIn(medias, projectId, addResID))

async function takeAllIn(
  medias: readonly Media[],
  projectId: bigint,
  addResID: boolean,
): Promise<readonly Media[]> {
  const folder = getSavePath(VideoEditorResType.Track, projectId)
  const saved: Media[] = []
  for (const media of medias) {
    const isCopy = addResID || !media.path.startsWith(`${folder}/`)
    const path = isCopy ? await takeIn(media.path, folder, addResID) : media.path
    saved.push(changed(media, { path }))
  }
  return saved
}

/** Copies media for `use`. If the copying or `use` fails, the new copies are deleted. */
export async function withSavedMedia<Result>(
  medias: readonly Media[],
  projectId: bigint,
  use: (saved: readonly Media[]) => Promise<Result>,
): Promise<Result> {
  const folder = getSavePath(VideoEditorResType.Track, projectId)
  const before = new Set(await files.list(folder))
  try {
    return await use(await saveMediaToApp(medias, projectId))
  } catch (error) {
    for (const name of await files.list(folder)) {
      const isCopy = medias.some(({ path }) => name.endsWith(nameOf(path)))
      if (isCopy && !before.has(name)) await deleteResFile(`${folder}/${name}`)
    }
    throw error
  }
}

/** Copies a sound into the project, and returns its new path. */
export const copySource = (source: string, projectId: bigint): Promise<string> =>
  takeIn(source, getSavePath(VideoEditorResType.Music, projectId))

/**
 * Copies or moves a file into the folder, and returns its path there. No other file is replaced,
 * since a project may be using it. A file with the same name and length counts as the same.
 */
async function takeIn(source: string, folder: string, isAlwaysNew = false): Promise<string> {
  const name = nameOf(source)
  const usual = `${folder}/${name}`
  const isMadeForImport = source.startsWith(`${getSavePath(VideoEditorResType.Track)}/`)
  const [coming, present] = await Promise.all([files.info(source), files.info(usual)])
  // A file made for the import has been moved here already if it was picked twice, or in a retry.
  const isSame = coming ? coming.size === present?.size : isMadeForImport && present !== null
  // Some disks find "VID.mp4" as "vid.mp4", too; drafts know their files by the exact names.
  if (isSame && !isAlwaysNew && (await files.list(folder)).includes(name)) {
    if (isMadeForImport) await files.remove(source)
    return usual
  }
  const path = isAlwaysNew || present ? await freePlace(folder, name) : usual
  QLog.i(`copy file: [${source}] >>> [${path}]`, 'VideoEditorRes')
  if (isMadeForImport) await files.rename(source, path)
  else await files.copy(source, path)
  return path
}

async function freePlace(folder: string, name: string): Promise<string> {
  for (let numbers = 1000; ; numbers *= 2) {
    const path = `${folder}/${Math.floor(Math.random() * numbers)}${name}`
    if (!(await files.exists(path))) return path
  }
}

async function saveImageToLocal(bytes: Uint8Array, folder: string, name: string): Promise<string> {
  const path = `${folder}/${name}`
  await reportingFailure('VideoEditorResUtils', 'saveImageToLocal', files.write(path, bytes))
  return path
}

export const saveCoverToLocal = (bytes: Uint8Array, pictureId: bigint, projectId: bigint) =>
  saveImageToLocal(bytes, getSavePath(VideoEditorResType.Track, projectId), `${pictureId}.png`)

/** Copies a picture of the app into a file, for the media engine. */
export async function assetsToAbsolutePath(name: string): Promise<string> {
  const path = `${getSavePath(VideoEditorResType.Assets)}/${name}`
  if (await files.exists(path)) return path
  const asset = await fetch(`assets/images/${name}`)
  if (!asset.ok) throw new Error(`the app has no picture ${name}`)
  await files.write(path, new Uint8Array(await asset.arrayBuffer()))
  return path
}

/** Resolves with the present path of a file of a project, or with undefined if it is gone. */
type FindFile = (
  path: string,
  type: VideoEditorResType,
  projectId: bigint,
) => Promise<string | undefined>

/** Reads each folder only once, since a project can have hundreds of files. */
export function fileFinder(): FindFile {
  const folders = new Map<string, Promise<readonly string[]>>()
  const exists = async (path: string) => {
    const isOfApp = Object.values(directories).some((root) => path.startsWith(`${root}/`))
    if (!isOfApp) return false
    const folder = path.slice(0, path.lastIndexOf('/'))
    const names = folders.get(folder) ?? files.list(folder)
    folders.set(folder, names)
    return (await names).includes(nameOf(path))
  }
  return async (path, type, projectId) => {
    if (!nameOf(path)) return undefined
    for (const place of [path, ...placesOnIos(path, type, projectId)]) {
      if (await exists(place)) return place
    }
    return undefined
  }
}

/**
 * The possible paths on an iPhone, where each installation moves the app's folder, and older
 * versions had other subfolders.
 */
function placesOnIos(path: string, type: VideoEditorResType, projectId: bigint): string[] {
  if (deviceInfo().platform !== 'ios') return []
  const project = type === VideoEditorResType.Track ? `/${projectId}` : ''
  const name = nameOf(path)
  return [
    `${directories.documents}/res/${type}${project}/${name}`,
    `${getSavePath(type, projectId)}/${name}`,
  ]
}

/** Finds the folder of a downloaded effect; undefined if it is gone or cannot be looked for. */
export async function findEffect(path: string): Promise<string | undefined> {
  if (!path) return undefined
  try {
    const place = deviceInfo().platform === 'ios' ? await effectOnIos(nameOf(path)) : path
    return (await files.exists(place)) ? place : undefined
  } catch (error) {
    // Soon the effect can be found again; without it, the next save would lose it.
    if (error instanceof LinkBrokenError) throw error
    reportFailure('VideoEditorResUtils', 'isEffectFileExistSync', error)
    return undefined
  }
}

/** The path of a downloaded effect in the present installation. */
async function effectOnIos(name: string): Promise<string> {
  const { info } = await platformApiChannelApi.getiOSSanBoxPath()
  return `${info.libDir}/Caches/resource_file/obj/${name}`
}

export async function deleteResFile(path: string): Promise<void> {
  if (!path) return
  QLog.i(`delete file: ${path}`, 'VideoEditorRes')
  await files.remove(path)
}

export async function deleteAllRes(projectId: bigint): Promise<void> {
  const folder = getProjectResPath(projectId)
  QLog.i(`deleteAllRes dir: [${folder}]`, 'VideoEditorRes')
  await files.remove(folder)
}
