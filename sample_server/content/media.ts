/** The sample pictures and clips, shared out among all videos of the server. */

import { type OwnAddress, ownFile } from '#sample_server/addresses.ts'
import { steadyNumber } from '#sample_server/content/steady.ts'

export interface VideoFile {
  readonly videoUrl: OwnAddress
  readonly coverUrl: OwnAddress
  readonly width: number
  readonly height: number
  readonly milliseconds: number
}

const tall = { width: 720, height: 1280 }
const wide = { width: 1280, height: 720 }

/** Clip 1 brings cover 1 to life, and so on. */
const shortClips = [
  { ...tall, milliseconds: 9_000 },
  { ...tall, milliseconds: 12_000 },
  { ...wide, milliseconds: 10_000 },
  { ...tall, milliseconds: 8_000 },
  { ...tall, milliseconds: 12_000 },
  { ...tall, milliseconds: 10_000 },
]
const clips = [...shortClips, { width: 960, height: 540, milliseconds: 192_000 }]

/**
 * From cover 7 on there is no clip of the same thing, so each takes one that comes near. Only the
 * last cover has its own again: a clip of some minutes.
 */
const borrowedClips = [4, 4, 2, 6, 2, 6, 3, 4, 3, 6, 3, 4, 5, 2, 3, 4, 6, 1, 7]

export const coverCount = shortClips.length + borrowedClips.length
export const longClipCover = coverCount

export const coverFile = (cover: number) =>
  ownFile(`covers/cover_${String(cover).padStart(2, '0')}.jpg`)

/** A clip under an address of its own, because players and caches tell videos apart by address. */
export function videoFile(id: number, cover = steadyNumber(1, shortClips.length, id)): VideoFile {
  const number = borrowedClips[cover - shortClips.length - 1] ?? cover
  const clip = clips[number - 1]
  if (!clip) throw new RangeError(`there is no cover ${cover}`)
  return {
    ...clip,
    videoUrl: ownFile(`clips/clip_0${number}-${id}.mp4`),
    coverUrl: coverFile(cover),
  }
}

/** The address of the same clip as a stream: the whole of it, or as if it were on the air. */
export const streamOf = (videoUrl: OwnAddress, kind: 'film' | 'live'): OwnAddress =>
  `${videoUrl}/${kind}.m3u8`

/** A clip of the wanted shape. */
export function shapedVideoFile(id: number, shape: 'wide' | 'tall'): VideoFile {
  const fitting = shortClips.flatMap(({ width, height }, index) =>
    width > height === (shape === 'wide') ? [index + 1] : [],
  )
  return videoFile(id, fitting[id % fitting.length])
}
