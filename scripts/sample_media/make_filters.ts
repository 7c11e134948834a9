/** Draws the colour cubes of the filters that the app names, and a photograph seen through each. */

import { mkdir } from 'node:fs/promises'
import filterCategories from '../../assets/configs/FILTER_CATEGORY_CONFIG.json'
import { looks } from './looks.ts'
import { type Colour, icon, photographAt, savePicture } from './photograph.ts'

/** Slices of 16 by 16 colours, four in a row. */
const side = 16
const cube = { width: 64, height: 64 }
const folder = new URL('../../assets/sample/filters/', import.meta.url)
await mkdir(folder, { recursive: true })

for (const { sdkInfo } of filterCategories.flatMap(({ filters }) => filters)) {
  const name = sdkInfo.resAlias.replace('.png', '')
  const look = looks[name]
  if (!look) throw new Error(`nobody has said what "${name}" looks like`)
  await savePicture(new URL(sdkInfo.resAlias, folder), cube, (x, y) => {
    const blue = Math.floor(x / side) + Math.floor(y / side) * (cube.width / side)
    return look([x % side, y % side, blue].map((step) => step / (side - 1)) as Colour)
  })
  await savePicture(new URL(`${name}.jpg`, folder), icon, (x, y) =>
    look(photographAt(x / icon.width, y / icon.height)),
  )
}
