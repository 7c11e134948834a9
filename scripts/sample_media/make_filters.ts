/**
 * Draws the lookup tables (LUTs) of the colour filters that the app names, and a photograph seen
 * through each.
 */

import { mkdir } from 'node:fs/promises'
import filterCategories from '../../assets/configs/FILTER_CATEGORY_CONFIG.json'
import { looks } from './looks.ts'
import { type Colour, icon, photographAt, savePicture } from './photograph.ts'

/**
 * A 3D LUT in one row of slices, one for each shade of blue: red grows to the right, green
 * downwards.
 */
const side = 32
const cube = { width: side * side, height: side }
const folder = new URL('../../assets/sample/filters/', import.meta.url)
await mkdir(folder, { recursive: true })

for (const { sdkInfo } of filterCategories.flatMap(({ filters }) => filters)) {
  const name = sdkInfo.resAlias.replace('.png', '')
  const look = looks[name]
  if (!look) throw new Error(`nobody has said what "${name}" looks like`)
  await savePicture(new URL(sdkInfo.resAlias, folder), cube, (x, y) => {
    const steps = [x % side, y, Math.floor(x / side)]
    return look(steps.map((step) => step / (side - 1)) as Colour)
  })
  await savePicture(new URL(`${name}.jpg`, folder), icon, (x, y) =>
    look(photographAt(x / icon.width, y / icon.height)),
  )
}
