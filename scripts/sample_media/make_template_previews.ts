/** Films the sample templates with sample photos in them, for the template library. */

import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { requireChineseFont } from '../pictures/chinese_font.ts'
import { saveFilm } from './ffmpeg.ts'
import { drawFrames } from './frames.ts'
import { embed, photo } from './photo.ts'
import { each, group } from './shapes.ts'
import { face } from './templates/faces.ts'
import { photoMovie } from './templates/photo_movie.ts'
import { photosWithText } from './templates/photos_with_text.ts'
import type { TemplateDesign } from './templates/template.ts'
import { threePhotos } from './templates/three_photos.ts'
import { twoClips } from './templates/two_clips.ts'
import { twoRoles } from './templates/two_roles.ts'
import { play, tunes } from './tunes.ts'

/**
 * Films five designs with four sets of pictures, which makes twenty films with a cover each. For
 * any moment, frameAt joins the design's own drawing with the layers visible then, filled with
 * photos; the cover and the film both use it. The files go into the templates folder, which is not
 * created here but by make_templates.ts.
 */
const size = { width: 540, height: 960 }
const framesPerSecond = 25
/** The moment that the cover shows. */
const coverAt = 1.5

const samples = new URL('../../assets/sample/', import.meta.url)
/**
 * The sets may differ in length, since frameAt starts again from the first photo when a design has
 * more layers than photos.
 */
const themes: readonly (readonly string[])[] = [
  ['产品/IMG_20260902_104130', 'IMG_20260703_213359', '产品/IMG_20260902_111506'],
  ['IMG_20260620_111948', '产品/IMG_20260902_102644', 'IMG_20260718_190421'],
  ['IMG_20260815_190250', 'IMG_20260118_173512', 'IMG_20260502_061840', 'IMG_20260214_231907'],
  ['IMG_20260618_142205', '产品/IMG_20260902_111506', '产品/IMG_20260902_102644'],
].map((names) => names.map((name) => `album/${name}.jpg`))
/**
 * One face for each of the four themes, matched by place.
 */
const portraits = [
  'portraits/portrait_2.png',
  'portraits/portrait_5.png',
  'portraits/portrait_8.png',
  'portraits/portrait_3.png',
]

requireChineseFont()
for (const design of [threePhotos, twoClips, photoMovie, twoRoles, photosWithText]) {
  for (const [index, theme] of themes.entries()) {
    // This design is filled with a single portrait in place of the theme's photos.
    const isFace = design === twoRoles
    const photos = await Promise.all((isFace ? [portraits[index] ?? ''] : theme).map(embed))
    const file = (ending: string) =>
      fileURLToPath(new URL(`templates/${design.name}_${index + 1}.${ending}`, samples))
    const draw = (now: number) => sharp(frameAt(design, photos, now))
    const tune = tunes[design.tune]
    if (!tune) throw new Error(`There is no tune ${design.tune}`)
    await draw(coverAt).jpeg({ quality: 78 }).toFile(file('jpg'))
    await saveFilm(file('mp4'), {
      size: [size.width, size.height],
      framesPerSecond,
      frames: drawFrames(design.seconds * framesPerSecond, (frame) =>
        draw(frame / framesPerSecond)
          .removeAlpha()
          .raw()
          .toBuffer(),
      ),
      sound: play(tune, design.seconds),
      soundKilobits: 64,
      quality: 31,
    })
  }
}

function frameAt(design: TemplateDesign, photos: readonly string[], now: number): Buffer {
  // The tail is part of the design's length: with 10 seconds in all and a tail of 2, the main
  // drawing ends at 8, and at 9 the tail is drawn at its own second 1.
  const end = design.seconds - (design.tail?.seconds ?? 0)
  const own = design.tail && now >= end ? design.tail.draw(now - end) : design.draw(now)
  // A span includes its start but not its end, so of two layers that follow each other at 2
  // seconds only the second is seen at that moment.
  const seen = design.layers.filter(({ times }) =>
    times.some(([from, to]) => now >= from && now < to),
  )
  const pictures = each(seen, (layer) => {
    const { x, y, width, height, turn = 0, textId, requireFace, picture } = layer
    // Counted by the layer's place among all layers, not among the visible ones, so a layer keeps
    // its photo while others come and go. With three photos, the fifth layer gets 4 % 3 = 1, the
    // second photo.
    const address = photos[design.layers.indexOf(layer) % photos.length] ?? ''
    const shapes = design.pictures[picture]?.shapes ?? ''
    // The layer is turned about its own centre and then moved into place. Text and face layers
    // show the design's shapes, others a photo in their full size. A face is laid over its shapes
    // and cut by the oval, which moves and turns along with the layer.
    return group(
      `translate(${x} ${y}) rotate(${turn} ${width / 2} ${height / 2})`,
      textId || requireFace ? shapes : photo(address, { x: 0, y: 0, width, height }),
      requireFace ? `<g clip-path="url(#face)">${photo(address, face.box)}</g>` : '',
    )
  })
  // Designs are drawn on 720 by 1280, and the view box shrinks them to three quarters. What comes
  // later in the text lies on top, so isOver puts the design's own drawing above the photos.
  return Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${size.width}"
      height="${size.height}" viewBox="0 0 720 1280">
    <clipPath id="face">${face.oval}</clipPath>
    ${design.isOver ? pictures + own : own + pictures}
  </svg>`)
}
