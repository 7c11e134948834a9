/** The catalogue of video effects. */

import { readResourceFileInfo } from '#app/pages/video_editor/panel_parts/resource_file_info.ts'
import { files } from '#platform/files.ts'
import { int, type JsonMap, list, mapOf, object, text } from '#toolkit/json_reader.ts'
import categories from '../../../../../../assets/configs/VIDEO_EFFECT.json'

/**
 * Derived from the reader, so a field added there appears in the type too.
 */
type VideoEffectCategory = Readonly<ReturnType<typeof readVideoEffectCategory>>
export type VideoEffectBean = Readonly<ReturnType<typeof readVideoEffectBean>>

/**
 * May name `readVideoEffectBean` before its definition, because it first runs when
 * `effectCategories` is built below.
 */
const readVideoEffectCategory = (map: JsonMap) => ({
  categoryId: int(map, 'categoryId'),
  categoryName: text(map, 'categoryName'),
  effects: list(map, 'effects', readVideoEffectBean),
})

const readVideoEffectBean = (map: JsonMap) => ({
  id: int(map, 'id'),
  name: text(map, 'name'),
  resourceStatus: int(map, 'resourceStatus'),
  iconUrl: text(map, 'iconUrl'),
  resInfo: object(map, 'resInfo', readResourceFileInfo),
  /** The folder on the phone with the effect's files. */
  path: text(map, 'path'),
})

/**
 * Read once when the module loads, so each effect stays the same object and can be compared by
 * identity.
 */
export const effectCategories: readonly VideoEffectCategory[] =
  categories.map(readVideoEffectCategory)

/** The effect's AE2EffectFillingMode, which is written in its folder. */
export async function readFillingMode(effectPath: string): Promise<number> {
  const config = `${effectPath}/config.json`
  // A missing file and a missing `fillingMode` both give 0, but a file that is not valid JSON
  // makes the promise reject.
  if (!(await files.exists(config))) return 0
  return int(mapOf(JSON.parse(await files.readText(config))), 'fillingMode') ?? 0
}
