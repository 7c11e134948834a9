/** Packs the video effects that the app names, and draws a picture of each. */

import { mkdir, writeFile } from 'node:fs/promises'
import { strToU8, zipSync } from 'fflate'
import effectCategories from '../../assets/configs/VIDEO_EFFECT.json'
import { effectPackages } from './effect_packages.ts'
import { icon, savePicture } from './photograph.ts'

/**
 * Goes through the effects in VIDEO_EFFECT.json, looks each up in effectPackages by its shortened
 * hash, and writes a zip and a JPEG under that name. An effect without an entry stops the run, and
 * the files written before it stay.
 */
const folder = new URL('../../assets/sample/effects/', import.meta.url)
await mkdir(folder, { recursive: true })

for (const { resInfo } of effectCategories.flatMap(({ effects }) => effects)) {
  const name = resInfo.hash.replace('effect_', '')
  const found = effectPackages[name]
  if (!found) throw new Error(`nobody has said what "${name}" does`)
  const { effects, icon: colourAt } = found
  const files = {
    'config.json': { fillingMode: 1 },
    ScriptResource: { effects },
    '9x16/config.json': {},
    '16x9/config.json': {},
  }
  const packed = Object.entries(files).map(([file, content]) => [
    file,
    strToU8(JSON.stringify(content)),
  ])
  // A fixed time stamp keeps the time of the run out of the archive.
  const archive = zipSync(Object.fromEntries(packed), { mtime: new Date(2026, 0, 1) })
  await writeFile(new URL(`${name}.zip`, folder), archive)
  // The effect's icon function gets the place as a share of width and height, not in pixels.
  await savePicture(new URL(`${name}.jpg`, folder), icon, (x, y) =>
    colourAt(x / icon.width, y / icon.height),
  )
}
