/** The sample films with their covers, shared out among all videos of the server, and other pictures. */

import { type OwnAddress, ownFile } from '#sample_server/addresses.ts'
import type { TopicName } from '#sample_server/content/lesson_topics.ts'
import { steadyNumber } from '#sample_server/content/steady.ts'

export interface VideoFile {
  readonly videoUrl: OwnAddress
  readonly coverUrl: OwnAddress
  readonly width: number
  readonly height: number
  readonly milliseconds: number
}

/** Each cover is a picture of the clip with the same number. */
export const coverCount = 25
export const longClipCover = coverCount
const longClip = { width: 960, height: 540, milliseconds: 192_000 }
const shortClipCount = coverCount - 1

const tall = { width: 720, height: 1280 }
const wide = { width: 1280, height: 720 }
const wideClips = [3, 13, 15, 20, 24]

const usualSeconds = 6
/** The duration of the clips that are longer than the others. */
const seconds: Readonly<Record<number, number>> = { 1: 9, 2: 12, 3: 10, 4: 8, 5: 12, 6: 10 }

/** In two digits. */
const numberOf = (cover: number) => String(cover).padStart(2, '0')

export const coverFile = (cover: number) => ownFile(`covers/cover_${numberOf(cover)}.jpg`)
/** Upright, without the small print. */
export const casePicture = (cover: number) => ownFile(`cases/case_${numberOf(cover)}.jpg`)
/** Of a course or a live lesson. */
export const coursePicture = (id: number) => ownFile(`courses/course_${id}.jpg`)
export const slidePicture = (topic: TopicName, slide: number) =>
  ownFile(`lessons/${topic}_${slide + 1}.webp`)
/** Under an address of its own for each lesson, like the clips below. */
export const lessonFilm = (topic: TopicName, id: number) => ownFile(`lessons/${topic}-${id}.mp4`)
export const reportPicture = (topic: number, industryId: number) =>
  ownFile(`reports/report_${topic}_${industryId}.jpg`)

/**
 * A clip under an address of its own, because players and caches tell videos apart by address. Two
 * videos with the same clip differ in the scene that their covers show.
 */
export function videoFile(
  id: number,
  cover = steadyNumber(1, shortClipCount, id),
  scene: 'first' | 'second' = 'first',
): VideoFile {
  if (cover < 1 || cover > coverCount) throw new RangeError(`there is no cover ${cover}`)
  const videoUrl = ownFile(`clips/clip_${numberOf(cover)}-${id}.mp4`)
  if (cover === longClipCover) return { ...longClip, videoUrl, coverUrl: coverFile(cover) }
  const isWide = wideClips.includes(cover)
  return {
    ...(isWide ? wide : tall),
    milliseconds: (seconds[cover] ?? usualSeconds) * 1000,
    videoUrl,
    coverUrl:
      scene === 'first' ? coverFile(cover) : ownFile(`covers/cover_${numberOf(cover)}_b.jpg`),
  }
}

/** A one-click film: each shows three photos, and has one of them as its cover. */
export const oneClickFilm = (id: number, film = 1 + (id % 4), photo = 1 + (id % 3)): VideoFile => ({
  width: 540,
  height: 960,
  milliseconds: 7_200,
  videoUrl: ownFile(`films/film_${film}-${id}.mp4`),
  coverUrl: ownFile(`films/film_${film}_${photo}.jpg`),
})

/** A clip of the wanted shape. */
export function shapedVideoFile(id: number, shape: 'wide' | 'tall'): VideoFile {
  const all = Array.from({ length: shortClipCount }, (_, index) => index + 1)
  const fitting = all.filter((cover) => wideClips.includes(cover) === (shape === 'wide'))
  return videoFile(id, fitting[id % fitting.length])
}
