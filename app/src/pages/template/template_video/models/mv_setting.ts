/** Reads the settings file of a template. */

import { files } from '#platform/files.ts'
import {
  flag,
  int,
  type JsonMap,
  list,
  mapOf,
  number,
  numbers,
  text,
} from '#toolkit/json_reader.ts'

export type MvSetting = Readonly<ReturnType<typeof readMvSetting>>

const readMvSetting = (map: JsonMap) => ({
  /** Paths in the template's folder that replace the usual file names. */
  backgroundVideo: text(map, 'backgroundVideo'),
  backgroundAudio: text(map, 'backgroundAudio'),
  /** The size of the frame in pixels. */
  width: int(map, 'width'),
  height: int(map, 'height'),
  /** Whether the right half of the template's film is the alpha channel of its left half. */
  restoreAlpha: flag(map, 'restoreAlpha'),
  editPhotos: list(map, 'editPhotos', readEditPhoto) ?? [],
})

/** A frame in which the user can edit texts. */
const readEditPhoto = (map: JsonMap) => ({
  /** Milliseconds. */
  time: number(map, 'time') ?? 0,
  areas: list(map, 'areas', readArea) ?? [],
})

const readArea = (map: JsonMap) => ({
  /** The layer that shows the text. */
  assetRefId: text(map, 'assetRefId'),
  /** Left, top, width and height, in pixels of the frame. */
  rect: numbers(map, 'rect') ?? [],
})

/** Rejects if the template has no settings. */
export async function getSettingFromRes(folder: string): Promise<MvSetting> {
  for (const name of ['settings.json', 'config.json']) {
    const path = `${folder}/${name}`
    if (await files.exists(path))
      return readMvSetting(mapOf(JSON.parse(await files.readText(path))))
  }
  throw new Error('mv setting can not be null')
}
