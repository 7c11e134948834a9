/**
 * Draws the app's pictures from their tables into assets/images. Only pictures that are new or
 * changed are drawn; with --all, every one.
 */

import { createHash } from 'node:crypto'
import { existsSync } from 'node:fs'
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { requireChineseFont } from './chinese_font.ts'
import type { Motion, Picture } from './picture.ts'
import { pictures } from './pictures.ts'

const images = fileURLToPath(new URL('../../assets/images/', import.meta.url))
const recordFile = new URL('drawn.json', import.meta.url)
const scale = 3

/** The drawings of the last run, by file. */
const drawn: Record<string, string> = JSON.parse(await readFile(recordFile, 'utf8'))
/**
 * Filled afresh in each run, so a picture that has left the tables leaves the record too. Its file
 * stays.
 */
const now: Record<string, string> = {}
const drawAll = process.argv.includes('--all')
let count = 0

for (const picture of pictures) {
  const path = join(images, picture.file)
  const frames = framesOf(picture)
  // Covers the finished SVG, so a changed shape, size or scale redraws the picture. Other encoder
  // settings, fonts, or a motion's ground and duration do not alter it; after such a change run
  // with --all.
  const mark = createHash('sha256').update(frames.join()).digest('hex').slice(0, 16)
  now[picture.file] = mark
  if (!drawAll && drawn[picture.file] === mark && existsSync(path)) continue
  if (frames[0]?.includes('<text')) requireChineseFont()
  await mkdir(dirname(path), { recursive: true })
  await writeFile(path, await encode(picture, frames))
  count += 1
}
// Written last: if a picture fails, the old record stays and the next run tries again. The sorted
// names serve as the replacer, which also fixes the order of the keys.
await writeFile(recordFile, `${JSON.stringify(now, Object.keys(now).sort(), 2)}\n`)
console.log(`${count} of ${pictures.length} pictures drawn`)

/**
 * A motion is sampled from 0 to 1 with both ends included: five frames give 0, 0.25, 0.5, 0.75 and
 * 1. It needs at least two, as one would divide by zero.
 */
function framesOf({ size: [width, height], drawing }: Picture) {
  const moments =
    typeof drawing === 'string'
      ? [drawing]
      : Array.from({ length: drawing.frames }, (_, frame) =>
          drawing.at(frame / (drawing.frames - 1)),
        )
  return moments.map(
    (shapes) => `<svg xmlns="http://www.w3.org/2000/svg"
      width="${width * scale}" height="${height * scale}"
      viewBox="${-width / 2} ${-height / 2} ${width} ${height}">${shapes}</svg>`,
  )
}

async function encode({ file, drawing }: Picture, frames: readonly string[]) {
  if (typeof drawing !== 'string') return encodeMotion(drawing, frames)
  const image = sharp(Buffer.from(frames[0] ?? ''))
  if (file.endsWith('.webp')) return image.webp({ quality: 92, alphaQuality: 100 }).toBuffer()
  return image.png({ compressionLevel: 9 }).toBuffer()
}

async function encodeMotion({ ground, duration, endless }: Motion, frames: readonly string[]) {
  const images = await Promise.all(frames.map((frame) => hardenEdges(Buffer.from(frame), ground)))
  // GIF counts delays in hundredths of a second, hence the rounding to tens: 1000 ms over 12
  // frames gives 80 ms each.
  return sharp(images, { join: { animated: true } })
    .gif({
      delay: frames.map(() => Math.round(duration / frames.length / 10) * 10),
      loop: endless ? 0 : 1,
      keepDuplicateFrames: true,
      dither: 0,
    })
    .toBuffer()
}

/** Makes every pixel that shows something opaque, as it looks on the given ground. */
async function hardenEdges(frame: Buffer, ground: string) {
  // GIF pixels are either opaque or clear. Alpha from 15 of 255 upwards counts as shown;
  // flattening has already mixed soft edges with the ground.
  const shown = await sharp(frame).extractChannel('alpha').threshold(15).png().toBuffer()
  return sharp(frame).flatten({ background: ground }).joinChannel(shown).png().toBuffer()
}
