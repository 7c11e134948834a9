/** Sounds for the editor, and the films that the user has made. */

import { list, text } from '#app/model/json_reader.ts'
import { readUploadVideoInfo, type UploadVideoInfo } from '#app/model/upload_video_info.ts'
import { type Music, readMusic } from '#app/pages/video_editor/music/bean/music.ts'
import {
  readSoundEffect,
  readSoundEffectCategory,
} from '#app/pages/video_editor/music/bean/sound_effect.ts'
import {
  answered,
  type CursorPage,
  cursorPage,
  post,
  rawData,
  readSuccess,
  withModel,
} from '#app/service/network/server_call.ts'

/** All music of a category or, without one, a page of all there is; no cursor asks for the first. */
export async function requestEditorMusicData({
  categoryId,
  pcursor = '',
}: {
  readonly categoryId?: number
  readonly pcursor?: string
}): Promise<CursorPage<Music>> {
  const body =
    categoryId === undefined ? { pcursor, count: 20 } : { categoryId, pcursor, count: 1000 }
  return cursorPage(await post('/rest/vistaStudio/material/music/list', body), readMusic)
}

export const requestEditorEffectData = async () =>
  withModel(await post('/rest/vistaStudio/material/soundeffect/category/list'), (data) =>
    list(data, 'categoryList', readSoundEffectCategory),
  )

export const requestEditorEffectList = async (categoryId: number) =>
  withModel(
    await post('/rest/vistaStudio/material/soundeffect/list', {
      categoryId,
      pcursor: '',
      count: 1000,
    }),
    (data) => list(data, 'dataList', readSoundEffect),
  )

/** Where an exported film goes; null where the server gives no place. */
export async function requestVideoUploadToken(): Promise<string | null> {
  const response = await post('/rest/vista/studio/media/upload/prepare', { ext: 'mp4' })
  return readSuccess(response, (data) => text(data, 'uploadSignature'))
}

/** Makes an uploaded file one of the user's films: made from a template (1) or edited (3). */
export async function uploadVideo(sourceType: number, token: string): Promise<UploadVideoInfo> {
  const body = { sourceType, token, templateId: '' }
  const response = await answered(post('/rest/vistaStudio/my/product/upload', body))
  return readSuccess(response, readUploadVideoInfo) ?? readUploadVideoInfo({ produceStatus: -1 })
}

/** The finished films of one kind: made from a template (1), with one click (2) or edited (3). */
export const requestMyVideos = async (pageNum: number, sourceType: number) =>
  rawData(
    await post('/rest/vistaStudio/my/product/list', {
      pageNum,
      pageSize: 15,
      sourceType,
      status: [2],
    }),
  )

/** How far the films are that are still being rendered. */
export const pollingMircoVideos = async (productIds: readonly string[] = []) =>
  rawData(await post('/rest/vistaStudio/my/product/polling', { productIds }))

export const mircoDeleteVideo = (productId: string) =>
  post('/rest/vistaStudio/my/product/delete', { productId })
