/*
 * Checks the layout of styled titles and subtitles and the pixels drawn from them. `titled` builds
 * a model with its sizes computed, the drawing functions turn it into a canvas or a PNG, and
 * `pixelsOf` reads the colours back. Comparing pixels shows what the layout numbers cannot: equal
 * looks at different scales, cut-out letters and labels left out.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { stickerList } from '#app/pages/video_editor/cover/title_styles.ts'
import {
  createDefaultSubtitleAssetModel,
  layoutPartText,
  updateDisplaySize,
} from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import {
  createTextSubtitleItem,
  titlePartOf,
  withTitlePart,
} from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import {
  createTextImageWithModel,
  drawModelInFrame,
} from '#app/pages/video_editor/text/plumo_text_draw_tool.ts'
import { changed } from '#proto/changed.ts'
import { PMOffsetSchema } from '#proto/gen/saved_overlays_pb.js'

const styles = new Map(stickerList(300).map((item) => [item.stickerName, item]))
/**
 * A name that is not among the styles gets the plain text item. The size is updated last, since it
 * depends on the content.
 */
const titled = (name: string, content: string) => {
  const item = styles.get(name) ?? createTextSubtitleItem()
  const model = createDefaultSubtitleAssetModel({ item })
  return updateDisplaySize(withTitlePart(model, (title) => changed(title, { content })))
}
const partsOf = (model: ReturnType<typeof titled>) => model.subtitleItem?.itemPartList ?? []

/**
 * Scales the picture to the given size over the backdrop and returns a reader of red, green, blue
 * and alpha, each from 0 to 255. The data holds four values per pixel, row by row: at width 30,
 * the pixel (2, 1) starts at 4 * 32 = 128.
 */
const pixelsOf = (
  { width, height }: { width: number; height: number },
  picture: CanvasImageSource,
  backdrop = 'transparent',
) => {
  const context = new OffscreenCanvas(width, height).getContext('2d')
  if (!context) throw new Error('there is no canvas')
  context.fillStyle = backdrop
  context.fillRect(0, 0, width, height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, width, height)
  const { data } = context.getImageData(0, 0, width, height)
  return (x: number, y: number) => [...data.slice(4 * (y * width + x), 4 * (y * width + x) + 4)]
}

test('layers lie one below the other, each as large as its text needs', () => {
  const [ornament, box] = partsOf(titled('signin_orange', '一二三四五六七八九十'.repeat(3)))
  expect(ornament?.displayRect).toMatchObject({ left: 0, top: 0, right: 116, bottom: 42 })
  expect(box?.displayRect).toMatchObject({ top: 34, right: 16 + 16 + 0.57 * 300 })
  expect(box?.displaySize?.height).toBeGreaterThan(41)

  const subtitle = titled('', 'i')
  const [letter] = partsOf(subtitle)
  const { width = 0, height = 0 } = letter ? layoutPartText(letter) : {}
  // A single narrow letter does not fill the 32 pixels of its box, so half of the rest is put
  // before it.
  expect(letter?.paintOffset?.dx).toBeCloseTo((32 - width) / 2)
  expect(subtitle.displaySize).toMatchObject({ width: 32 + 30, height: Math.max(20, height) + 22 })
})

test('another style keeps the text, the place and the size', () => {
  const before = changed(titled('bubble_blue', '大促'), {
    scale: 1.5,
    offset: create(PMOffsetSchema, { dx: 0.2, dy: 0.3 }),
  })
  const item = styles.get('signin_white')
  // Without an item the key is left out altogether, rather than passed as undefined.
  const after = createDefaultSubtitleAssetModel({ ...(item && { item }), sourceModel: before })
  expect(after).toMatchObject({ scale: 1.5, offset: { dx: 0.2, dy: 0.3 } })
  expect(titlePartOf(after)?.content).toBe('大促')
  expect(titlePartOf(titled('signin_white', ''))?.content).toBe('')
})

test.each(['bubble_blue', 'irregular_yellow', 'subtitle'])(
  'a subtitle looks the same in the film and on the screen: %s',
  async (name) => {
    const model = titled(name, '夏日限定 Summer Sale 全场五折，包邮到家')
    const screen = await drawModelInFrame(model, { width: 300, height: 200 }, 1)
    // 3.6 is 1080 / 300 and also 720 / 200, so the film frame is the screen frame enlarged.
    const film = await drawModelInFrame(model, { width: 1080, height: 720 }, 3.6)
    // Both are shrunk to the same 30 × 20 pixels to be comparable. The gray backdrop turns
    // differences in transparency into differences in colour.
    const seen = pixelsOf({ width: 30, height: 20 }, screen, 'gray')
    const shown = pixelsOf({ width: 30, height: 20 }, film, 'gray')
    for (let place = 0; place < 600; place += 1) {
      const at = [place % 30, Math.floor(place / 30)] as const
      const difference = seen(...at).map((value, band) =>
        Math.abs(value - (shown(...at)[band] ?? 0)),
      )
      // The two pictures are resampled from different sizes, so their pixels come close but are
      // not equal.
      expect(Math.max(...difference)).toBeLessThan(40)
    }
  },
)

test('the letters of the white block are transparent', async () => {
  const model = titled('empty_white', '█')
  const picture = await createImageBitmap(
    new Blob([(await createTextImageWithModel(model)) as BufferSource]),
  )
  const pixel = pixelsOf(picture, picture)
  // This corner lies outside the letter and shows the plain colour of the block.
  expect(pixel(3, 3)).toEqual([255, 255, 255, 235])
  // The block is filled over the letter with `xor`, which erases where both are opaque. The
  // full-block character covers the middle, so hardly any alpha is left there.
  const [, , , alpha = 255] = pixel(picture.width >> 1, picture.height >> 1)
  expect(alpha).toBeLessThan(30)
})

test('a label without words stays out of the picture, together with its ornament', async () => {
  const size = { width: 300, height: 200 }
  const isSeen = async (name: string, words: string) => {
    const pixel = pixelsOf(size, await drawModelInFrame(titled(name, words), size, 1))
    // Any pixel in the middle column with an alpha above 0 counts as seen.
    return Array.from({ length: size.height }, (_, y) => pixel(150, y)[3]).some((alpha) => alpha)
  }
  for (const name of [...styles.keys(), 'subtitle']) {
    // The full-block character is the counter-check: it proves that the column would show the
    // label if it were drawn. The name is compared too, so that a failure tells which style it
    // was.
    expect([name, await isSeen(name, ' '), await isSeen(name, '█')]).toEqual([name, false, true])
    // The editor shows the placeholder for both.
    expect(titled(name, ' ').displaySize).toEqual(titled(name, '').displaySize)
  }
})
