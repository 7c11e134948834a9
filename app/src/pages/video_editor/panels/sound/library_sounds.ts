/** Downloads songs and sound effects of the server's library, and adds them to the open project. */

import { create } from '@bufbuild/protobuf'
import { configCacheManager } from '#app/cache/config_cache_manager.ts'
import { fetchMedia, isText, kKeptFor, placeOfSound } from '#app/cache/downloads.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { copySource } from '#app/pages/media/video_editor_res_utils.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { canAddAsset, getAudioTypeList } from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  keyByType,
  type TrackDisplayKey,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { buildAudioAsset } from '#app/pages/video_editor/project/video_editor_audio_utils.ts'
import { changeToSDKTimeRange } from '#app/pages/video_editor/project/video_editor_time.ts'
import type { VideoEditorUserTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { currentConnection } from '#platform/connectivity.ts'
import { files } from '#platform/files.ts'
import { changed } from '#proto/changed.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import type { ServerId } from '#toolkit/json_reader.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const { Music } = VideoEditorTrackType

/** The common fields of songs and sound effects. */
interface LibrarySound {
  readonly id: ServerId | null
  readonly name: string | null
  readonly musicUrl: string | null
  /** The file of a song that was used before. */
  readonly localUrl?: string | null
  /** In seconds. */
  readonly duration: number | null
}

/** A song and a sound effect may have the same id, but not the name, too. Addresses change. */
const keyOf = ({ id, name, musicUrl }: LibrarySound) =>
  id === null ? (musicUrl ?? '') : `${id} ${name}`

/** The file of a sound that has been downloaded before, if it still exists. */
export async function findSound(sound: LibrarySound): Promise<string | undefined> {
  const recorded = await configCacheManager.getCache(keyOf(sound))
  const path = recorded ?? sound.localUrl
  if (!path || !(await files.exists(path))) return undefined
  // In earlier versions several songs could share a file, which was named like the end of their
  // addresses. That is good enough without a network.
  const isOwn =
    recorded !== null ||
    !sound.musicUrl?.includes(path.slice(path.lastIndexOf('/'))) ||
    (await currentConnection()) === 'none'
  return isOwn && !(await isText(path)) ? path : undefined
}

type OnProgress = (percent: number) => void

/** The running downloads by the keys of their sounds, with the callback of the last caller. */
const fetches = new Map<string, { readonly file: Promise<string>; onProgress: OnProgress }>()

/** Downloads a sound and resolves with its file. After a rejection it can be called again. */
export function fetchSound(sound: LibrarySound, onProgress: OnProgress): Promise<string> {
  const key = keyOf(sound)
  const running = fetches.get(key)
  if (running) {
    running.onProgress = onProgress
    return running.file
  }
  const file = download(sound, (percent) => fetches.get(key)?.onProgress(percent))
  fetches.set(key, { file, onProgress })
  return file.finally(() => fetches.delete(key))
}

async function download(sound: LibrarySound, onProgress: OnProgress): Promise<string> {
  const url = sound.musicUrl ?? ''
  const key = keyOf(sound)
  const path = placeOfSound(key, url)
  const hasCome = await fetchMedia(url, path, {
    onDownloadProgressUpdate: (_, percent) => onProgress(percent),
  })
  if (!hasCome) throw new Error(`the sound ${url} is being fetched elsewhere`)
  unawaited(configCacheManager.putCache(key, kKeptFor, path), 'remembering a sound')
  return path
}

/**
 * Adds the sound at that time and resolves with its key; with undefined if the project has been
 * closed, or there is no room, which the user is told. Rejects if the file is unreadable or the
 * edit fails.
 */
export async function addSound(
  { id, name, duration }: LibrarySound,
  file: string,
  row: VideoEditorTrackType,
  time: VideoEditorUserTimeRange,
): Promise<TrackDisplayKey | undefined> {
  let assetId: bigint | undefined
  const add = async (open: VideoProjectWrapper) => {
    const neighbours = row === Music ? getAudioTypeList(open.audioAssets, row) : []
    if (!canAddAsset(open, time, neighbours)) {
      showQToast('当前位置放不下新的声音')
      return open
    }
    const media = create(MediaSchema, {
      id: String(id ?? ''),
      name: name ?? '',
      path: await copySource(file, open.projectId),
      duration: BigInt(duration ?? 0),
    })
    const start = changeToSDKTimeRange(time, open)
    const sound = await buildAudioAsset(open, start, media, row)
    assetId = assetIdOf(sound)
    return updateData(changed(open, { audioAssets: [...open.audioAssets, sound] }))
  }
  await changeProject(add, { name: 'addSound', undoType: VideoEditorActionType.add })
  return assetId === undefined ? undefined : keyByType(row, assetId)
}
