/** The setting file that a template brings with its films and pictures. */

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
  /** In place of the usual file names, from the template's folder. */
  backgroundVideo: text(map, 'backgroundVideo'),
  backgroundAudio: text(map, 'backgroundAudio'),
  /** Of the frame, in pixels. */
  width: int(map, 'width'),
  height: int(map, 'height'),
  /** The right half of the template's film says where its left half can be seen through. */
  restoreAlpha: flag(map, 'restoreAlpha'),
  editPhotos: list(map, 'editPhotos', readEditPhoto) ?? [],
})

/** A frame on which the user finds texts that can be changed. */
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

/** Rejects where the template has none. */
export async function getSettingFromRes(folder: string): Promise<MvSetting> {
  for (const name of ['settings.json', 'config.json']) {
    const path = `${folder}/${name}`
    if (await files.exists(path))
      return readMvSetting(mapOf(JSON.parse(await files.readText(path))))
  }
  throw new Error('mv setting can not be null')
}
