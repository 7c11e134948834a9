/** Makes the archives of the sample templates: films, pictures, a song and what stands where. */

import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { type Zippable, zipSync } from 'fflate'
import sharp from 'sharp'
import { requireChineseFont } from '../pictures/chinese_font.ts'
import { saveFilm, saveSound } from './ffmpeg.ts'
import { drawFrames } from './frames.ts'
import { spreadColours } from './spread_colours.ts'
import { photoMovie } from './templates/photo_movie.ts'
import { photosWithText } from './templates/photos_with_text.ts'
import type { Draw, Picture, TemplateDesign } from './templates/template.ts'
import { threePhotos } from './templates/three_photos.ts'
import { twoClips } from './templates/two_clips.ts'
import { twoRoles } from './templates/two_roles.ts'
import { play, tunes } from './tunes.ts'

/**
 * For each design, contentOf gathers the entries of one archive in memory: JSON texts, pictures,
 * one or two films and a song. Films and the song are made in temporary files through inFile and
 * read back, and then the whole is zipped. Where a film needs transparency, its frames are twice
 * as wide and carry the alpha channel beside the colours.
 */
const frame = { width: 720, height: 1280 }
const framesPerSecond = 25

requireChineseFont()
const archives = new URL('../../assets/sample/templates/', import.meta.url)
await mkdir(archives, { recursive: true })
for (const design of [threePhotos, twoClips, photoMovie, twoRoles, photosWithText]) {
  const archive = zipSync(await contentOf(design), { level: 6 })
  await writeFile(fileURLToPath(new URL(`${design.name}.zip`, archives)), archive)
  console.log(`${design.name}: ${Math.round(archive.length / 1024)} kB`)
}

async function contentOf(design: TemplateDesign): Promise<Zippable> {
  const { seconds, layers, isOver, tail } = design
  // The design's own settings come last and can override these. restoreAlpha follows isOver, which
  // also decides whether the main film gets a mask, so the two have to stay in step.
  const settings = {
    ...frame,
    duration: seconds,
    fps: framesPerSecond,
    restoreAlpha: isOver,
    ...design.settings,
  }
  const texts = {
    'settings.json': JSON.stringify(settings),
    'layers.json': JSON.stringify({ ...frame, duration: seconds, layers }),
    ...design.texts,
  }
  const content: Zippable = {}
  for (const [name, text] of Object.entries(texts)) content[name] = new TextEncoder().encode(text)
  for (const [name, picture] of Object.entries(design.pictures)) {
    // Only the ending of the name chooses the format; a picture with transparent parts needs .png,
    // as JPEG has none.
    content[name] = await draw(picture, name.endsWith('.png') ? 'png' : 'jpeg')
  }
  // The main film stops where the tail begins: 10 seconds with a tail of 2 give films of 8 and 2
  // seconds, while the song runs for all 10.
  const filmLength = seconds - (tail?.seconds ?? 0)
  content['templateVideo.mp4'] = await film(design.draw, filmLength, isOver)
  // The tail has a mask whatever isOver says.
  if (tail) content['tailVideo.mp4'] = await film(tail.draw, tail.seconds, true)
  content['backgroundAudio.mp3'] = await song(design)
  return content
}

function draw({ width, height, shapes }: Picture, format: 'png' | 'jpeg') {
  return sharp(svg(shapes, { width, height })).toFormat(format, { quality: 80 }).toBuffer()
}

function svg(shapes: string, { width, height }: typeof frame): Buffer {
  return Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${shapes}</svg>`,
  )
}

/**
 * With a mask the film is 1440 by 1280, which must agree with the row length that besideMask
 * writes.
 */
function film(drawn: Draw, seconds: number, hasMask: boolean) {
  return inFile('film.mp4', (file) =>
    saveFilm(file, {
      size: [hasMask ? frame.width * 2 : frame.width, frame.height],
      framesPerSecond,
      frames: frames(drawn, seconds, hasMask),
      quality: 30,
    }),
  )
}

function frames(drawn: Draw, seconds: number, hasMask: boolean) {
  return drawFrames(seconds * framesPerSecond, async (index) => {
    // Both ways of packing below step through four bytes a pixel, so the alpha channel has to be
    // there even for an opaque drawing.
    const { data } = await sharp(svg(drawn(index / framesPerSecond), frame))
      .ensureAlpha()
      .raw()
      .toBuffer({ resolveWithObject: true })
    return hasMask ? besideMask(data) : withoutMask(data)
  })
}

/** The alpha channel as greyscale to the right of the colours. */
function besideMask(rgba: Buffer): Buffer {
  const { width, height } = frame
  // Works on rgba itself, so it has to run before the loop copies the colours out.
  spreadColours(rgba, width)
  const pixels = Buffer.alloc(width * 2 * height * 3)
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      // At x = 5, y = 1 the pixel is read from (720 + 5) × 4 = 2900 and its colours go to (1440 +
      // 5) × 3 = 4335.
      const from = (y * width + x) * 4
      const left = (y * width * 2 + x) * 3
      rgba.copy(pixels, left, from, from + 3)
      // The mask lies one picture width, 720 × 3 = 2160 bytes, further on in the same row. The
      // same value in all three channels makes it grey: white where the drawing is opaque, black
      // where it is empty.
      pixels.fill(rgba[from + 3] ?? 0, left + width * 3, left + width * 3 + 3)
    }
  }
  return pixels
}

/**
 * Drops each fourth byte and keeps the colours as they are, without blending them onto a
 * background.
 */
function withoutMask(rgba: Buffer): Buffer {
  const pixels = Buffer.alloc((rgba.length / 4) * 3)
  for (let pixel = 0; pixel < rgba.length / 4; pixel++) {
    rgba.copy(pixels, pixel * 3, pixel * 4, pixel * 4 + 3)
  }
  return pixels
}

function song({ tune, seconds }: TemplateDesign) {
  const music = tunes[tune]
  if (!music) throw new Error(`There is no tune ${tune}`)
  return inFile('song.mp3', (file) => saveSound(file, play(music, seconds), music.name))
}

/** The bytes that `write` puts into a temporary file of this name. */
async function inFile(name: string, write: (file: string) => Promise<void>): Promise<Uint8Array> {
  // Each call gets a folder of its own, so films of the same name cannot overwrite each other.
  const folder = await mkdtemp(join(tmpdir(), 'plumo-template-'))
  try {
    const file = join(folder, name)
    await write(file)
    // The await has to stay: without it the folder could be deleted before the file is read.
    return new Uint8Array(await readFile(file))
  } finally {
    // Also runs when writing or reading fails, and the error then goes on to the caller.
    await rm(folder, { recursive: true })
  }
}
