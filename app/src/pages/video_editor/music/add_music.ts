/** Downloads a song of the library and adds it to the open project. */

import { useSyncExternalStore } from 'react'
import { isRefused } from '#app/cache/downloads.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { Music } from '#app/model/music.ts'
import {
  rememberProject,
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { updateCurrentSelectedMusic } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { kLoadingFailed } from '#app/pages/video_editor/music/texts.ts'
import { keepAsUsed, withPresentUrl } from '#app/pages/video_editor/music/used_music.ts'
import {
  addSound,
  fetchSound,
  findSound,
} from '#app/pages/video_editor/panels/sound/library_sounds.ts'
import { canAddAsset, getAudioTypeList } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { VideoEditorTrackType } from '#app/pages/video_editor/project/track_display_key.ts'
import type { VideoEditorUserTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** The song that is being downloaded, and its progress from 0 to 1. */
const download = new Notifier<{ readonly url: string | null; readonly progress: number } | null>(
  null,
)
let isAdding = false

/** The progress of the song's download; null if it is not being downloaded. */
export const useDownloadProgress = ({ musicUrl }: Music): number | null =>
  useSyncExternalStore(download.listen, () =>
    download.value?.url === musicUrl ? download.value.progress : null,
  )

/**
 * Adds the song at the present position of the playhead, and closes the library. If the user leaves
 * the library during the download, no other page closes, and the song is added as long as the
 * project is open.
 */
export async function addMusic(music: Music): Promise<void> {
  if (isAdding) {
    if (download.value) showQToast('当前有正在下载的歌曲，请稍后重试')
    return
  }
  isAdding = true
  const isOpen = rememberProject()
  const { currentTime } = videoEditorPageState()
  const closeLibrary = rememberLibrary()
  try {
    const file = (await findSound(music)) ?? (await fetchMusic(music))
    if (!isOpen()) return
    if (!hasRoomAt(currentTime)) {
      showQToast('当前位置无法添加音乐')
      return
    }
    updateCurrentSelectedMusic(asUsed(music, file))
    await addSound(music, file, VideoEditorTrackType.Music, currentTime)
    closeLibrary()
  } catch (error) {
    QLog.e(`a song cannot be added: ${error}`)
    if (isOpen()) showQToast(failureText(error, kLoadingFailed))
  } finally {
    isAdding = false
  }
}

async function fetchMusic(music: Music): Promise<string> {
  const url = music.musicUrl
  download.value = { url, progress: 0 }
  try {
    const onProgress = (percent: number) => {
      download.value = { url, progress: percent / 100 }
    }
    let song = await withPresentUrl(music)
    const file = await fetchSound(song, onProgress).catch(async (error) => {
      if (!isRefused(error)) throw error
      song = await withPresentUrl(music, true)
      return fetchSound(song, onProgress)
    })
    keepAsUsed(asUsed(song, file))
    return file
  } finally {
    download.value = null
  }
}

const asUsed = (music: Music, localUrl: string): Music => ({ ...music, selected: false, localUrl })

/** Whether music can begin there. During the download, other songs may have been added. */
function hasRoomAt(time: VideoEditorUserTimeRange): boolean {
  const project = videoEditorPageProjectWrapper()
  if (!project) return false
  const songs = getAudioTypeList(project.audioAssets, VideoEditorTrackType.Music)
  return canAddAsset(project, time, songs)
}

/**
 * Returns the function that closes the present library page, with all pages over it, if it is open.
 */
function rememberLibrary(): () => void {
  const { routes } = appNavigator
  const library = routes.value.find(({ name }) => name === 'plumo://dock/editorMusicPage')
  return () => {
    if (library) appNavigator.popUntil(() => !routes.value.includes(library))
  }
}
