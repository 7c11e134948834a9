/** The songs that the user has downloaded for videos, the newest first. */

import { type Music, readMusic } from '#app/model/music.ts'
import * as QLog from '#app/utils/q_log.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { mapOf } from '#toolkit/json_reader.ts'
import { parseJson, writeJson } from '#toolkit/json_text.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const kUsedMusic = 'local_music'

export const usedMusic = (): readonly Music[] =>
  SpUtil.getStringList(kUsedMusic).flatMap((entry) => {
    try {
      return readMusic(mapOf(parseJson(entry)))
    } catch (error) {
      QLog.e(`a used song cannot be read: ${error}`)
      return []
    }
  })

/** Adds a song to the list. One that is in it with the same data keeps its place. */
export function keepAsUsed(music: Music): void {
  const entries = SpUtil.getStringList(kUsedMusic)
  const entry = writeJson(music)
  if (entries.includes(entry)) return
  unawaited(SpUtil.putStringList(kUsedMusic, [entry, ...entries]), 'keeping a used song')
}
