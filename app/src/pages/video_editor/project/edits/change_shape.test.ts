/*
 * Changes the shape of a project with one subtitle and checks the new wrapping width of its title.
 */
import { expect, test } from 'vitest'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { changeShape } from '#app/pages/video_editor/project/edits/change_shape.ts'
import {
  createTextSubtitleItem,
  titlePartOf,
} from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { changed } from '#proto/changed.ts'

// On a screen 375 wide, the upright preview is 375 / 750 * 682 = 341 high and 9/16 of that wide,
// about 191.8. The lying one takes the full 375.
test.each([
  ['upright', PhotoGenerateScaleType.VERTICAL_SCALE, 341 * (9 / 16)],
  ['lying', PhotoGenerateScaleType.LANDSCAPE_SCALE, 375],
])('subtitles of %s films wrap at nine tenths of the frame', (_, shape, frameWidth) => {
  const project = sampleProject([{ seconds: 4 }], { subtitles: [[0, 2]] })
  // The sample's subtitles get a text item, so that there is a title whose width can be read.
  const subtitleAssets = project.subtitleAssets.map((subtitle) =>
    changed(subtitle, { subtitleItem: createTextSubtitleItem() }),
  )
  const [subtitle] = changeShape(changed(project, { subtitleAssets }), shape, 375).subtitleAssets
  const width = subtitle && titlePartOf(subtitle)?.maxTextWidth
  expect(width).toBeCloseTo(0.9 * frameWidth)
})
