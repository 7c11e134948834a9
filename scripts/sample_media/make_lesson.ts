/** Films the long lesson. Its pictures soon come to rest, so that minutes of it stay small. */

import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { requireChineseFont } from '../pictures/chinese_font.ts'
import { clipName, clips } from './clips.ts'
import { saveFilm } from './ffmpeg.ts'
import { chapters } from './lesson.ts'
import { atRest, drawAdvertisement } from './poster.ts'
import { box } from './shapes.ts'
import { play, tunes } from './tunes.ts'

/**
 * Flattens the chapters into one list of scenes and films them at 8 seconds each. The number of
 * scenes sets the length of the film, and that sets how many beats are played. The film function
 * hands its pictures to saveFilm one at a time, so they need not all be in memory.
 */
const framesPerSecond = 15
const sceneLength = 8
const [width, height] = [960, 540] as const

requireChineseFont()
/**
 * What a chapter holds besides its scenes and name is copied into each of its scenes.
 */
const scenes = chapters.flatMap(({ scenes, name, ...look }, chapter) =>
  scenes.map(([motif, ...headline]) => ({
    ...look,
    motif,
    headline,
    message: `手机拍摄公开课　第${chapter + 1}节：${name}`,
    button: '跟着练一遍',
    layout: 'aside' as const,
  })),
)
const seconds = scenes.length * sceneLength
const [, tune] = tunes
if (!tune) throw new Error('The lesson has no tune')

// The beats are rounded up so that the tune does not end early: at 100 beats a minute, 8 seconds
// need 13.3 and get 14.
await saveFilm(
  fileURLToPath(new URL(`../../assets/sample/clips/${clipName(clips.length)}`, import.meta.url)),
  {
    size: [width, height],
    framesPerSecond,
    frames: film(),
    sound: play({ ...tune, beats: Math.ceil((seconds * tune.beatsPerMinute) / 60) }, seconds),
    soundKilobits: 32,
    quality: 37,
  },
)

async function* film() {
  for (const [index, advertisement] of scenes.entries()) {
    for (let frame = 0; frame < sceneLength * framesPerSecond; frame += 1) {
      const now = frame / framesPerSecond
      // The share of the whole film that has passed, which sets the bar's width: in a film of 80
      // seconds, 4 seconds into the third scene give (16 + 4) / 80, a quarter of 1280.
      const done = (index * sceneLength + now) / seconds
      // The words of the first scene are there from the first picture, which is shown as a still.
      const scene = index === 0 ? atRest.scene + now : now
      const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"
          viewBox="0 0 1280 720">
        ${drawAdvertisement(advertisement, { film: atRest.film, scene }, 'wide')}
        ${box(0, 712, 1280 * done, 8, 0, advertisement.colours[3])}
      </svg>`
      yield await sharp(Buffer.from(drawing)).removeAlpha().raw().toBuffer()
    }
  }
}
