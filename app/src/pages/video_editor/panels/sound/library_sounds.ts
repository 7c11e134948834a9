/** Songs and sound effects of the server's library: onto the phone, then into the open project. */

import { create } from '@bufbuild/protobuf'
import { configCacheManager } from '#app/cache/config_cache_manager.ts'
import { fetchFile, placeOfSound } from '#app/cache/downloads.ts'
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
import { unawaited } from '#toolkit/unawaited.ts'

const { Music } = VideoEditorTrackType

/** Seconds; afterwards it is fetched again. */
const kKeptFor = 7 * 24 * 60 * 60

/** What songs and sound effects have in common. */
export interface LibrarySound {
  readonly id: number | null
  readonly name: string | null
  readonly musicUrl: string | null
  /** In seconds. */
  readonly duration: number | null
}

/** The file of a sound that has been fetched before and is still there. */
export async function findSound({ musicUrl }: LibrarySound): Promise<string | undefined> {
  const url = musicUrl ?? ''
  const path = await configCacheManager.getCache(url)
  if (!path || !(await files.exists(path))) return undefined
  // Earlier versions may have given several sounds one file. It serves where none can be fetched.
  const isOwn = path === placeOfSound(url) || (await currentConnection()) === 'none'
  return isOwn ? path : undefined
}

type OnProgress = (percent: number) => void

/** What is loading, by address, and who wants to know how far it is. */
const fetches = new Map<string, { readonly file: Promise<string>; onProgress: OnProgress }>()

/** Gives its file. Rejects when it cannot be had; it may be tried again. */
export function fetchSound({ musicUrl }: LibrarySound, onProgress: OnProgress): Promise<string> {
  const url = musicUrl ?? ''
  const running = fetches.get(url)
  if (running) {
    running.onProgress = onProgress
    return running.file
  }
  const file = download(url, (percent) => fetches.get(url)?.onProgress(percent))
  fetches.set(url, { file, onProgress })
  return file.finally(() => fetches.delete(url))
}

async function download(url: string, onProgress: OnProgress): Promise<string> {
  const path = placeOfSound(url)
  const hasCome = await fetchFile(url, path, {
    onDownloadProgressUpdate: (_, percent) => onProgress(percent),
  })
  if (!hasCome) throw new Error(`the sound ${url} is being fetched elsewhere`)
  unawaited(configCacheManager.putCache(url, kKeptFor, path), 'remembering a sound')
  return path
}

/**
 * Adds the sound at that time and gives its key; nothing when the project has been left, or the
 * user has been told that there is no room. Rejects when the file or the project does not take it.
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
  await changeProject(add, { undoType: VideoEditorActionType.add })
  return assetId === undefined ? undefined : keyByType(row, assetId)
}
