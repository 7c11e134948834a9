/** Films sample photos as the one-click films do: each comes nearer, and gives way to the next. */

import { mkdir } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { saveFilm } from './ffmpeg.ts'
import { drawFrames } from './frames.ts'
import { embed, photo } from './photo.ts'
import { group } from './shapes.ts'
import { play, tunes } from './tunes.ts'

/**
 * Each row of photos here becomes one film and three still covers, numbered by the row's place.
 * The photos are loaded once per film; after that draw turns any moment in seconds into a picture
 * through pictureAt, for the covers and the film's frames alike. A row also needs a tune at the
 * same place in tunes, or the run stops.
 */
const films = [
  ['产品/IMG_20260902_104130', 'IMG_20260618_142205', '产品/IMG_20260902_111506'],
  ['IMG_20260611_093027', '产品/IMG_20260902_102644', 'IMG_20260620_111948'],
  ['IMG_20260502_061840', 'IMG_20260718_190421', 'IMG_20260504_224756'],
  ['IMG_20260118_173512', 'IMG_20260214_231907', 'IMG_20260703_213359'],
]
const [width, height] = [540, 960] as const
const framesPerSecond = 25
const photoSeconds = 2.4
const fadeSeconds = 0.5

const folder = new URL('../../assets/sample/films/', import.meta.url)
await mkdir(folder, { recursive: true })

for (const [index, names] of films.entries()) {
  const photos = await Promise.all(names.map((name) => embed(`album/${name}.jpg`)))
  const file = (ending: string) => fileURLToPath(new URL(`film_${index + 1}${ending}`, folder))
  const draw = (now: number) => sharp(Buffer.from(pictureAt(photos, now)))
  // Three photos of 2.4 seconds make 7.2 seconds, or 180 frames.
  const seconds = photos.length * photoSeconds
  const tune = tunes[index]
  if (!tune) throw new Error(`There is no tune ${index}`)
  // Any of the photos can be the cover.
  for (const [place] of photos.entries()) {
    // Half a second into a photo's turn its fade is over, so the cover shows that photo alone.
    const picture = draw(place * photoSeconds + fadeSeconds)
    await picture.jpeg({ quality: 80, mozjpeg: true }).toFile(file(`_${place + 1}.jpg`))
  }
  await saveFilm(file('.mp4'), {
    size: [width, height],
    framesPerSecond,
    frames: drawFrames(seconds * framesPerSecond, (frame) =>
      draw(frame / framesPerSecond)
        .removeAlpha()
        .raw()
        .toBuffer(),
    ),
    sound: play(tune, seconds),
    soundKilobits: 64,
    quality: 31,
  })
}

/**
 * Builds the picture for one moment from at most two layers: the photo whose turn it is and, while
 * that one fades in, the photo before it.
 */
function pictureAt(photos: readonly string[], now: number): string {
  // The upper limit keeps the moment at the very end, 7.2 / 2.4 = 3, on the last photo, 2.
  const place = Math.min(photos.length - 1, Math.floor(now / photoSeconds))
  const since = now - place * photoSeconds
  // The first photo has nothing to fade from and is fully visible at once.
  const isFading = place > 0 && since < fadeSeconds
  // Zero lies in the middle of the view box, so scaling enlarges a photo about its centre. It
  // grows by 5% a second, to 1.12 after 2.4 seconds.
  const layer = (index: number, shownFor: number, opacity: number) =>
    `<g opacity="${opacity}">${group(
      `scale(${1 + 0.05 * shownFor})`,
      photo(photos[index] ?? '', { x: -width / 2, y: -height / 2, width, height }),
    )}</g>`
  // The earlier photo lies beneath at full opacity and keeps growing from where it was, without a
  // jump. At 2.65 seconds it has scale 1.1325, and the new photo above it has opacity 0.5.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"
      viewBox="${-width / 2} ${-height / 2} ${width} ${height}">
    ${isFading ? layer(place - 1, since + photoSeconds, 1) : ''}
    ${layer(place, since, isFading ? since / fadeSeconds : 1)}
  </svg>`
}
