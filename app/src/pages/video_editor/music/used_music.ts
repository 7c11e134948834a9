/** The songs that the user has downloaded for videos, the newest first. */

import { type Music, readMusic } from '#app/model/music.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import * as QLog from '#app/utils/q_log.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { mapOf } from '#toolkit/json_reader.ts'
import { parseJson, writeJson } from '#toolkit/json_text.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const kUsedMusic = 'local_music'

/** Each song once. Earlier versions have added it again whenever its address had changed. */
export function usedMusic(): readonly Music[] {
  const songs = new Map<unknown, Music>()
  for (const entry of SpUtil.getStringList(kUsedMusic)) {
    try {
      const song = readMusic(mapOf(parseJson(entry)))
      if (!songs.has(idOf(song))) songs.set(idOf(song), song)
    } catch (error) {
      QLog.e(`a used song cannot be read: ${error}`)
    }
  }
  return [...songs.values()]
}

/** Adds a song to the list. One that is in it keeps its place. */
export function keepAsUsed(music: Music): void {
  const songs = usedMusic()
  const isKnown = songs.some((song) => idOf(song) === idOf(music))
  const kept = isKnown
    ? songs.map((song) => (idOf(song) === idOf(music) ? music : song))
    : [music, ...songs]
  unawaited(
    SpUtil.putStringList(
      kUsedMusic,
      kept.map((song) => writeJson(song)),
    ),
    'keeping a used song',
  )
}

const idOf = ({ id, musicUrl }: Music) => id ?? musicUrl

/**
 * The song with the address that it has now: that of a used one may have expired, and so may one that
 * has failed.
 */
export async function withPresentUrl(music: Music, hasFailed = false): Promise<Music> {
  if (!(music.localUrl || hasFailed) || music.id === null) return music
  const musicUrl = await HttpService.requestMusicUrl(music.id)
  return musicUrl ? { ...music, musicUrl } : music
}
