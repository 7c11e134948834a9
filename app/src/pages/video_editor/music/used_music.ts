/** The songs that the user has downloaded for videos, the newest first. */

import { type Music, readMusic } from '#app/model/music.ts'
import * as QLog from '#app/utils/q_log.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { mapOf } from '#toolkit/json_reader.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const kUsedMusic = 'local_music'

export const usedMusic = (): readonly Music[] =>
  SpUtil.getStringList(kUsedMusic).flatMap((entry) => {
    try {
      return readMusic(mapOf(JSON.parse(entry)))
    } catch (error) {
      QLog.e(`a used song cannot be read: ${error}`)
      return []
    }
  })

/** Adds a song to the list. One that is in it with the same data keeps its place. */
export function keepAsUsed(music: Music): void {
  const entries = SpUtil.getStringList(kUsedMusic)
  const entry = JSON.stringify(music)
  if (entries.includes(entry)) return
  unawaited(SpUtil.putStringList(kUsedMusic, [entry, ...entries]), 'keeping a used song')
}
