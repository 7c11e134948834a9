/** Sounds for the editor, and the films that the user has made. */

import { readMusic } from '#app/model/music.ts'
import { readSoundEffect, readSoundEffectCategory } from '#app/model/sound_effect.ts'
import { readUploadVideoInfo } from '#app/model/upload_video_info.ts'
import { readOwnVideo, type VideoInfo } from '#app/model/video_info.ts'
import {
  type Answer,
  ask,
  cursorPage,
  type OnCopy,
  order,
  repeatable,
  tapped,
  unrepeatable,
} from '#app/service/network/server_call.ts'
import { type JsonMap, list, type ServerId, text, texts } from '#toolkit/json_reader.ts'

/** More pages are not searched for one song or film. */
const mostPages = 50

/**
 * All music of a category, or a page of all music if there is none; no cursor asks for the first.
 */
export const requestEditorMusicData = ({
  categoryId,
  pcursor = '',
  count = categoryId === undefined ? 20 : 1000,
}: {
  readonly categoryId?: ServerId | undefined
  readonly pcursor?: string
  readonly count?: number
}) =>
  ask(
    '/rest/vistaStudio/material/music/list',
    { ...(categoryId !== undefined && { categoryId }), pcursor, count },
    cursorPage(readMusic),
    tapped,
  )

/** The address that a song has now; null where it cannot be found. */
export async function requestMusicUrl(id: ServerId): Promise<string | null> {
  let pcursor = ''
  for (let page = 1; page <= mostPages; page++) {
    const { data } = await requestEditorMusicData({ pcursor, count: 1000 })
    const song = data?.items.find((other) => other.id === id)
    if (song || !data || data.pCursor === 'no_more') return song?.musicUrl ?? null
    pcursor = data.pCursor
  }
  return null
}

/** The categories of sound effects. Most servers add the effects of the first one. */
export const requestEditorEffectData = () =>
  ask(
    '/rest/vistaStudio/material/soundeffect/category/list',
    {},
    (data) => ({
      categories: list(data, 'categoryList', readSoundEffectCategory) ?? [],
      firstEffects: list(data, 'homePage', readSoundEffect) ?? [],
    }),
    tapped,
  )

export const requestEditorEffectList = (categoryId: ServerId) =>
  ask(
    '/rest/vistaStudio/material/soundeffect/list',
    { categoryId, pcursor: '', count: 1000 },
    (data) => list(data, 'dataList', readSoundEffect),
    tapped,
  )

/** The token for uploading an exported film. */
export const requestVideoUploadToken = () =>
  ask(
    '/rest/vista/studio/media/upload/prepare',
    { ext: 'mp4' },
    (data) => text(data, 'uploadSignature'),
    tapped,
  )

/**
 * Adds an uploaded file to the user's films: made from a template (1) or edited (3). A server that
 * has added it may refuse another call with its token, so the caller must know of a lost reply.
 */
export const uploadVideo = (sourceType: number, token: string) =>
  ask(
    '/rest/vistaStudio/my/product/upload',
    { sourceType, token, templateId: '' },
    readUploadVideoInfo,
    { ...tapped, ...unrepeatable },
  )

/** The pages on which the user's films were listed, by their ids. */
const pagesOfFilms = new Map<ServerId | null, number>()

/** The finished films of one kind: made from a template (1), with one click (2) or edited (3). */
export const requestMyVideos = (
  pageNum: number,
  sourceType: number,
  { userId, onCopy }: { userId?: string | null; onCopy?: OnCopy<readonly VideoInfo[]> } = {},
) =>
  ask(
    '/rest/vistaStudio/my/product/list',
    { pageNum, pageSize: myVideosPageSize, sourceType, status: [2] },
    (data) => {
      const films = readProducts(data)
      for (const { photoId } of films) pagesOfFilms.set(photoId, pageNum)
      return films
    },
    { cacheOptions: { keptFor: userId ?? '' }, ...tapped, onCopy },
  )

export const myVideosPageSize = 15

/**
 * The address that a film of the user has now: those in earlier replies may have expired. Null where
 * it cannot be found.
 */
export async function requestMyVideoUrl({
  photoId,
  sourceType,
}: VideoInfo): Promise<string | null> {
  if (!sourceType) return null
  const known = pagesOfFilms.get(photoId) ?? 1
  // Newer films may have moved it to the next page. In a long list the others take long.
  const pages = new Set([known, known + 1, ...Array.from({ length: mostPages }, (_, i) => i + 1)])
  let end = Number.POSITIVE_INFINITY
  for (const page of pages) {
    if (page >= end) continue
    const { data } = await requestMyVideos(page, sourceType)
    if (!data) return null
    const film = data.find((other) => other.photoId === photoId)
    if (film) return film.mvUrl
    if (data.length === 0) end = page
  }
  return null
}

/** Which of the user's films are still being rendered, and which of the given ones are finished. */
export const pollingMircoVideos = (productIds: readonly string[] = []) =>
  ask('/rest/vistaStudio/my/product/polling', { productIds }, (data) => ({
    finished: readProducts(data),
    unfinishedIds: texts(data, 'unfinishedProductIds') ?? [],
  }))

/** Leaves out products without a valid number, which could be neither deleted nor found again. */
const readProducts = (data: JsonMap): readonly VideoInfo[] =>
  (list(data, 'datas', readOwnVideo) ?? []).filter(({ photoId }) => photoId !== null)

const noSuchFilm = 404

/**
 * Deletes a film. One that is already gone counts as deleted: the first reply may have been lost.
 */
export async function mircoDeleteVideo(productId: string): Promise<Answer<void>> {
  const answer = await order('/rest/vistaStudio/my/product/delete', { productId }, repeatable)
  return answer.failure?.refusal?.resultCode === noSuchFilm ? { data: undefined } : answer
}
