/** Films the advertisements, but for the last one: `make_lesson.ts` has that. */

import { mkdir } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { requireChineseFont } from '../pictures/chinese_font.ts'
import { advertisements } from './advertisements.ts'
import { type Clip, clipName, clips, sizeOf } from './clips.ts'
import { saveFilm } from './ffmpeg.ts'
import { drawFrames } from './frames.ts'
import { type Advertisement, atRest, drawAdvertisement } from './poster.ts'
import { play, tunes } from './tunes.ts'

/**
 * Used both for drawing and for encoding; two different values would let the picture drift from
 * the sound.
 */
const framesPerSecond = 25

requireChineseFont()
const folder = new URL('../../assets/sample/clips/', import.meta.url)
await mkdir(folder, { recursive: true })

// Clips and advertisements belong together by their position, so both lists must keep the same
// order. A gap stops the run, but films already saved stay.
for (const [index, clip] of clips.entries()) {
  const [advertisement, tune] = [advertisements[index], tunes[clip.tune]]
  if (!advertisement || !tune) throw new Error(`Clip ${index + 1} has no picture or no tune`)
  await saveFilm(fileURLToPath(new URL(clipName(index), folder)), {
    size: sizeOf(clip),
    framesPerSecond,
    frames: film(clip, advertisement),
    sound: play(tune, clip.seconds),
    quality: 33,
  })
}

function film({ seconds, scenes, wide }: Clip, advertisement: Advertisement) {
  const words = [advertisement.headline, ...scenes]
  // The headline counts as the first scene: 12 seconds with three further scenes give 3 seconds
  // each.
  const sceneLength = seconds / words.length
  // Several frames are drawn at once, so each must follow from its number alone.
  return drawFrames(seconds * framesPerSecond, (frame) => {
    const now = frame / framesPerSecond
    const scene = Math.floor(now / sceneLength)
    const drawing = drawAdvertisement(
      { ...advertisement, headline: words[scene] ?? [] },
      // A film opens with the very picture that is its cover.
      {
        film: atRest.film + now,
        scene: scene === 0 ? atRest.scene + now : now - scene * sceneLength,
      },
      wide ? 'wide' : advertisement.layout,
    )
    // `saveFilm` reads three bytes per pixel; an alpha channel would shift every pixel after the
    // first.
    return sharp(Buffer.from(drawing)).removeAlpha().raw().toBuffer()
  })
}
