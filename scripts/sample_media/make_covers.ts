/** Draws the pictures of the sample feeds: of films, cases and reports, and the banners. */

import { mkdir } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { firstIndustries } from '#sample_server/content/industries.ts'
import { requireChineseFont } from '../pictures/chinese_font.ts'
import { advertisements, banners, reports } from './advertisements.ts'
import { clips } from './clips.ts'
import { type Advertisement, atRest, drawAdvertisement } from './poster.ts'

// Renders the drawings from advertisements.ts into JPEG files under assets/sample, one after
// another. The first loop gives an advertisement its cover and its case picture, with a second
// cover where a clip supplies another headline. The next two write the banners and one report
// picture for each pairing of report and industry. All of it goes through save, which needs the
// folders made here first.
requireChineseFont()
const samples = new URL('../../assets/sample/', import.meta.url)
for (const folder of ['banners/', 'cases/', 'covers/', 'reports/']) {
  await mkdir(new URL(folder, samples), { recursive: true })
}

for (const [index, advertisement] of advertisements.entries()) {
  const number = String(index + 1).padStart(2, '0')
  // Clips and advertisements are matched by place, so both lists have to keep the same order.
  const clip = clips[index]
  // Behind the clips stands the lesson, which is wide.
  const isWide = clip ? clip.wide : true
  const layout = isWide ? 'wide' : advertisement.layout
  const shape = isWide ? { width: 960 } : { width: 720 }
  await save(`covers/cover_${number}`, advertisement, layout, shape)
  const headline = clip?.scenes[0]
  // For another film of the same brand: the second scene.
  if (headline)
    await save(`covers/cover_${number}_b`, { ...advertisement, headline }, layout, shape)
  await save(`cases/case_${number}`, advertisement, 'case', { width: 420 })
}
for (const [index, banner] of banners.entries()) {
  await save(`banners/banner_${index + 1}`, banner)
}
for (const [index, { words, ...report }] of reports.entries()) {
  for (const { id, name, cover } of firstIndustries) {
    // The industry's cover counts from 1: cover 3 takes advertisements[2], and a number without an
    // advertisement is skipped.
    const look = advertisements[cover - 1]
    if (!look) continue
    const headline = [`${name}行业`, words]
    // Later entries win: the report overrides the look borrowed from the advertisement, and the
    // headline and layout set here override both.
    const picture = { ...look, ...report, headline, layout: 'report' } as const
    await save(`reports/report_${index + 1}_${id}`, picture, 'report', { width: 720 })
  }
}

function save(
  name: string,
  advertisement: Advertisement,
  layout: Parameters<typeof drawAdvertisement>[2] = advertisement.layout,
  shape = {},
) {
  return sharp(Buffer.from(drawAdvertisement(advertisement, atRest, layout)))
    .resize(shape)
    .jpeg({ quality: 80, mozjpeg: true })
    .toFile(fileURLToPath(new URL(`${name}.jpg`, samples)))
}
