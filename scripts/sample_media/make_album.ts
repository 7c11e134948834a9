/**
 * Takes the photos and films of the phone's album that are missing, or those whose names are given.
 * All of them need a quarter of an hour.
 */

import { existsSync } from 'node:fs'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { saveFilm } from './ffmpeg.ts'
import {
  cityLights,
  dunes,
  hurryingClouds,
  mistyMountains,
  nightCamp,
  sunsetSea,
} from './photographs/landscapes.ts'
import { photograph, type Scene } from './photographs/light.ts'
import { nightfall, northernLights, palaceWall, snowyHut } from './photographs/seasons.ts'
import {
  coffeeCup,
  faceCream,
  gift,
  lotionBottle,
  macarons,
  oranges,
} from './photographs/still_lifes.ts'
import { mix, type Note, noise, sampled } from './sound.ts'

interface Shot {
  readonly scene: Scene
  /** With the date from year to second, as phones name their files. */
  readonly name: string
  /**
   * A sideways photo needs this as well, because it is drawn upright and then turned for storage.
   * A sideways film leaves it out: its pictures are drawn lying from the start.
   */
  readonly upright?: boolean
  /** Stored in landscape, with a rotation tag. */
  readonly sideways?: boolean
}

const photos: readonly (Shot & { readonly second?: number })[] = [
  { scene: snowyHut, name: 'IMG_20260118_173512.jpg', upright: true },
  { scene: northernLights, name: 'IMG_20260214_231907.jpg' },
  { scene: palaceWall, name: 'IMG_20260405_145218.jpg', upright: true },
  { scene: mistyMountains, name: 'IMG_20260502_061840.jpg', upright: true },
  { scene: dunes, name: 'IMG_20260504_170312.jpg' },
  { scene: nightCamp, name: 'IMG_20260504_224756.jpg', upright: true, sideways: true },
  { scene: coffeeCup, name: 'IMG_20260611_093027.jpg' },
  { scene: lotionBottle, name: 'IMG_20260618_142205.jpg', upright: true },
  { scene: oranges, name: 'IMG_20260620_111948.jpg' },
  { scene: cityLights, name: 'IMG_20260703_213359.jpg', upright: true },
  { scene: sunsetSea, name: 'IMG_20260718_190421.jpg' },
  { scene: nightfall, name: 'IMG_20260815_190250.jpg', second: 70 },
  { scene: macarons, name: '产品/IMG_20260902_102644.jpg' },
  { scene: gift, name: '产品/IMG_20260902_104130.jpg', upright: true },
  { scene: faceCream, name: '产品/IMG_20260902_111506.jpg' },
]

interface Film extends Shot {
  readonly seconds: number
  readonly wind: Wind
  /**
   * 25 if left out. It may be a fraction: 207 / 8.29 gives exactly 207 pictures in 8.29 seconds.
   */
  readonly framesPerSecond?: number
  /** The shorter side of the picture. */
  readonly lines?: number
  readonly soundKilobits?: number
}

/** How sharp a steady noise sounds, from 0 to 1, and how many seconds it takes to swell. */
type Wind = readonly [edge: number, swell: number]

const films: readonly Film[] = [
  {
    scene: snowyHut,
    name: 'VID_20260118_173640.mp4',
    upright: true,
    seconds: 8.29,
    framesPerSecond: 207 / 8.29,
    wind: [0.02, 4],
  },
  { scene: northernLights, name: 'VID_20260214_232015.mp4', seconds: 10, wind: [0.015, 5] },
  // An MP4 film with the wrong ending: readers must not go by the name.
  { scene: hurryingClouds, name: 'VID_20260321_113025.avi', seconds: 3, wind: [0.04, 3] },
  {
    scene: palaceWall,
    name: 'VID_20260405_145301.mp4',
    upright: true,
    seconds: 2,
    wind: [0.12, 2],
  },
  {
    scene: passing(mistyMountains),
    name: 'VID_20260502_062015.mp4',
    sideways: true,
    seconds: 4,
    wind: [0.03, 4],
  },
  {
    scene: hurryingClouds,
    name: 'VID_20260503_153010.mp4',
    upright: true,
    seconds: 6,
    wind: [0.03, 5],
  },
  { scene: passing(dunes), name: 'VID_20260504_170530.mov', seconds: 4, wind: [0.06, 3] },
  {
    scene: cityLights,
    name: 'VID_20260703_213544.mp4',
    upright: true,
    seconds: 5,
    wind: [0.012, 3],
  },
  { scene: sunsetSea, name: 'VID_20260718_190655.mp4', seconds: 6, wind: [0.09, 3] },
  {
    scene: nightfall,
    name: 'VID_20260815_190140.mp4',
    seconds: 192,
    framesPerSecond: 15,
    lines: 480,
    soundKilobits: 32,
    wind: [0.01, 7],
  },
]

/**
 * `whole` must name one of the films above, as its bytes are cut from that file.
 */
const brokenFilm = { name: 'VID_20250704_001210.mp4', whole: 'VID_20260703_213544.mp4' }

/**
 * The slash at the end matters: without it, names would resolve next to the folder instead of
 * inside it.
 */
const folder = new URL('../../assets/sample/album/', import.meta.url)
const file = (name: string) => fileURLToPath(new URL(name, folder))

const named = process.argv.slice(3)
/**
 * Given names must match in full, with their subfolder, and are then made anew even if the file
 * exists.
 */
const isWanted = ({ name }: { readonly name: string }) =>
  named.length > 0 ? named.includes(name) : !existsSync(file(name))

// One after the other, with the broken film last, since it reads a film that the loop before may
// just have made. If only the broken one is named, the whole film must already be there. The
// functions below can be called here because function declarations are hoisted.
for (const photo of photos.filter(isWanted)) await take(photo.name, () => savePhoto(photo))
for (const film of films.filter(isWanted)) await take(film.name, () => shoot(film))
if (isWanted(brokenFilm)) await take(brokenFilm.name, breakOff)

async function take(name: string, save: () => Promise<void>) {
  await mkdir(dirname(file(name)), { recursive: true })
  await save()
  console.log(name)
}

async function savePhoto({ scene, name, upright, sideways, second }: (typeof photos)[number]) {
  const [width, height] = upright ? ([1080, 1440] as const) : ([1440, 1080] as const)
  // Taken half as large again, so that edges come out smooth.
  const [wide, high] = [width * 1.5, height * 1.5] as const
  const raw = { width: wide, height: high, channels: 3 } as const
  const picture = sharp(photograph(scene, [wide, high], second), { raw }).resize(width, height)
  // 'IMG_20260118_173512.jpg' becomes '2026:01:18 17:35:12', the form that EXIF wants. The leading
  // `.*` also swallows a subfolder. A name without this pattern would pass unchanged into the
  // date.
  const date = name.replace(/.*(....)(..)(..)_(..)(..)(..)\.jpg/, '$1:$2:$3 $4:$5:$6')
  // The PNG in between loses nothing and completes the resizing before the turn. A sideways photo
  // is turned by 270 degrees to 1440 x 1080, and orientation 6 tells viewers to turn it back by
  // 90.
  await sharp(await picture.png().toBuffer())
    .rotate(sideways ? 270 : 0)
    .withExif({ IFD0: { DateTime: date }, IFD2: { DateTimeOriginal: date } })
    .withMetadata({ orientation: sideways ? 6 : 1 })
    .jpeg({ quality: 84, mozjpeg: true })
    .toFile(file(name))
}

async function shoot({ name, seconds, wind, soundKilobits, ...film }: Film) {
  const { scene, upright, sideways, framesPerSecond = 25, lines = 720 } = film
  // The longer side at 16:9, rounded to an even number because yuv420p needs that: 720 lines give
  // 1280, 480 give 854.
  const long = 2 * Math.round((lines * 8) / 9)
  const size = upright ? ([lines, long] as const) : ([long, lines] as const)
  const place = file(name)
  // ffmpeg picks the format by the ending, so the film called .avi is written as .mp4 first and
  // renamed at the end. For other names both paths are the same.
  const saved = place.replace(/avi$/, 'mp4')
  await saveFilm(saved, {
    size,
    framesPerSecond,
    frames: frames(sideways ? lying(scene) : scene, size, seconds, framesPerSecond),
    sound: mix(seconds, windNotes(wind, seconds), 0),
    ...(soundKilobits ? { soundKilobits } : {}),
    quality: 27,
  })
  if (sideways) await writeFile(saved, noteQuarterTurn(await readFile(saved), lines))
  await rename(saved, place)
}

async function* frames(
  scene: Scene,
  [width, height]: readonly [number, number],
  seconds: number,
  framesPerSecond: number,
) {
  // Drawn at half the width and height, a quarter of the pixels, and then enlarged: 854 x 480
  // starts as 427 x 240.
  const raw = { width: Math.round(width / 2), height: Math.round(height / 2), channels: 3 } as const
  for (let frame = 0; frame < Math.round(seconds * framesPerSecond); frame += 1) {
    const small = photograph(scene, [raw.width, raw.height], frame / framesPerSecond, 0)
    yield await sharp(small, { raw }).resize(width, height).raw().toBuffer()
  }
}

/** The camera turns to the right. */
function passing(scene: Scene): Scene {
  return (x, y, seconds) => scene(x + seconds * 0.06, y, seconds)
}

/** As a phone sees it that is held upright, but stores what its camera saw. */
function lying(scene: Scene): Scene {
  // The corner (16/9, 1) asks the scene for (9/16, -1), so a lying frame holds an upright view.
  // The direction must fit the turn in `noteQuarterTurn`.
  return (x, y, seconds) => scene((y * 9) / 16, (-x * 9) / 16, seconds)
}

/** Tells players to turn the picture, which is the first track, to the right. */
function noteQuarterTurn(film: Buffer, height: number) {
  // In a version 0 track header the matrix begins 44 bytes after the start of the letters 'tkhd'.
  const matrix = film.indexOf('tkhd') + 44
  // Sends a point (x, y) to (height - y, x); the shift by the height brings the turned picture
  // back into view. The last two of the nine values stay as they are. Numbers are 16.16 fixed
  // point, hence the factor 0x10000, and overwriting in place keeps all offsets in the file valid.
  for (const [index, value] of [0, 1, 0, -1, 0, 0, height].entries()) {
    film.writeInt32BE(value * 0x10000, matrix + index * 4)
  }
  return film
}

/** A film that breaks off, as when the battery dies: the index of its pictures is missing. */
async function breakOff() {
  const whole = await readFile(file(brokenFilm.whole))
  // The size of a box stands in the four bytes before its name. Keeping the first box and 60,000
  // bytes from here drops the index, which `+faststart` puts between them.
  const pictures = whole.indexOf('mdat') - 4
  const left = [
    whole.subarray(0, whole.readUInt32BE(0)),
    whole.subarray(pictures, pictures + 60_000),
  ]
  await writeFile(file(brokenFilm.name), Buffer.concat(left))
}

/**
 * Two noises with different seeds, one for each side. `held` moves by the share `edge` towards
 * each new value, so a small edge sounds dull and 1 leaves the noise as it is. The loudness swings
 * between 0.2 and 1, a little shifted between the sides.
 */
function windNotes([edge, swell]: Wind, seconds: number): Note[] {
  return [-0.6, 0.6].map((side, index) => {
    const air = noise(index + 21)
    let held = 0
    const sound = sampled(seconds, (time) => {
      held += edge * (air() - held)
      return held * (0.6 + 0.4 * Math.sin((time / swell + index * 0.15) * 2 * Math.PI))
    })
    return { at: 0, sound, loudness: 0.5, side }
  })
}
