/** Takes the photos and films of the phone's album. Needs some minutes. */

import { mkdir } from 'node:fs/promises'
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
import { coffeeCup, lotionBottle, oranges } from './photographs/still_lifes.ts'
import { mix, type Note, noise, sampled } from './sound.ts'

interface Shot {
  readonly scene: Scene
  /** Year to second, as phones name their files. */
  readonly taken: string
  readonly upright?: boolean
}

const photos: readonly (Shot & { readonly sideways?: boolean })[] = [
  { scene: mistyMountains, taken: '20260502_061840', upright: true },
  { scene: dunes, taken: '20260504_170312' },
  { scene: nightCamp, taken: '20260504_224756', upright: true, sideways: true },
  { scene: coffeeCup, taken: '20260611_093027' },
  { scene: lotionBottle, taken: '20260618_142205', upright: true },
  { scene: oranges, taken: '20260620_111948' },
  { scene: cityLights, taken: '20260703_213359', upright: true },
  { scene: sunsetSea, taken: '20260718_190421' },
]

const films: readonly (Shot & { readonly seconds: number; readonly wind: Wind })[] = [
  { scene: hurryingClouds, taken: '20260503_153010', upright: true, seconds: 6, wind: [0.03, 5] },
  { scene: cityLights, taken: '20260703_213544', upright: true, seconds: 5, wind: [0.012, 3] },
  { scene: sunsetSea, taken: '20260718_190655', seconds: 6, wind: [0.09, 3] },
]

/** How sharp a steady noise sounds, from 0 to 1, and how many seconds it takes to swell. */
type Wind = readonly [edge: number, swell: number]

const framesPerSecond = 25
const folder = new URL('../../assets/sample/album/', import.meta.url)
const file = (name: string) => fileURLToPath(new URL(name, folder))
await mkdir(folder, { recursive: true })

for (const { scene, taken, upright, sideways } of photos) {
  const [width, height] = upright ? ([1080, 1440] as const) : ([1440, 1080] as const)
  // Taken half as large again, so that edges come out smooth.
  const [wide, high] = [width * 1.5, height * 1.5] as const
  const raw = { width: wide, height: high, channels: 3 } as const
  const picture = sharp(photograph(scene, [wide, high]), { raw }).resize(width, height)
  const date = taken.replace(/(....)(..)(..)_(..)(..)(..)/, '$1:$2:$3 $4:$5:$6')
  await sharp(await picture.png().toBuffer())
    .rotate(sideways ? 270 : 0)
    .withExif({ IFD0: { DateTime: date }, IFD2: { DateTimeOriginal: date } })
    .withMetadata({ orientation: sideways ? 6 : 1 })
    .jpeg({ quality: 84, mozjpeg: true })
    .toFile(file(`IMG_${taken}.jpg`))
  console.log(`IMG_${taken}.jpg`)
}

for (const { scene, taken, upright, seconds, wind } of films) {
  const size = upright ? ([720, 1280] as const) : ([1280, 720] as const)
  await saveFilm(file(`VID_${taken}.mp4`), {
    size,
    framesPerSecond,
    frames: film(scene, size, seconds),
    sound: mix(seconds, windNotes(wind, seconds), 0),
    quality: 27,
  })
  console.log(`VID_${taken}.mp4`)
}

async function* film(scene: Scene, [width, height]: readonly [number, number], seconds: number) {
  const raw = { width: width / 2, height: height / 2, channels: 3 } as const
  for (let frame = 0; frame < seconds * framesPerSecond; frame += 1) {
    const small = photograph(scene, [raw.width, raw.height], frame / framesPerSecond, 0)
    yield await sharp(small, { raw }).resize(width, height).raw().toBuffer()
  }
}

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
