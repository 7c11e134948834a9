/*
 * Reads sound effects and their categories from JSON; both types are derived from the readers, so
 * a field added to a reader appears in its type too.
 */
import { id, int, type JsonMap, text } from '#toolkit/json_reader.ts'

export type SoundEffectCategory = Readonly<ReturnType<typeof readSoundEffectCategory>>
export type SoundEffect = Readonly<ReturnType<typeof readSoundEffect>>

export const readSoundEffectCategory = (map: JsonMap) => ({
  categoryId: id(map, 'categoryId'),
  categoryName: text(map, 'categoryName'),
})

export const readSoundEffect = (map: JsonMap) => ({
  id: id(map, 'id'),
  name: text(map, 'name'),
  musicUrl: text(map, 'musicUrl'),
  /** In seconds. */
  duration: int(map, 'duration'),
})
