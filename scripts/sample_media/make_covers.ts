/** Draws the covers of the sample feeds and the banners of the home page. */

import { mkdir } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { requireChineseFont } from '../pictures/chinese_font.ts'
import { advertisements, banners } from './advertisements.ts'
import { type Advertisement, drawAdvertisement } from './poster.ts'

requireChineseFont()
const samples = new URL('../../assets/sample/', import.meta.url)

for (const folder of ['covers/', 'banners/']) {
  await mkdir(new URL(folder, samples), { recursive: true })
}
for (const [index, advertisement] of advertisements.entries()) {
  await save(`covers/cover_${String(index + 1).padStart(2, '0')}.jpg`, advertisement)
}
for (const [index, banner] of banners.entries()) {
  await save(`banners/banner_${index + 1}.jpg`, banner)
}

function save(name: string, advertisement: Advertisement) {
  return sharp(Buffer.from(drawAdvertisement(advertisement)))
    .jpeg({ quality: 82, mozjpeg: true })
    .toFile(fileURLToPath(new URL(name, samples)))
}
