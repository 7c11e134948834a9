/*
 * Checks small helpers for colours, sizes, asset paths and video names, mostly as tables of input
 * and expected text. They share no state, so the tests can run in any order.
 */
import { expect, test } from 'vitest'
import * as AssetUtils from '#app/utils/asset_utils.ts'
import { filesize } from '#app/utils/file_size_utils.ts'
import { colorFromHex, cssColor } from '#app/utils/hex_color_trans.ts'
import { isVideo } from '#app/utils/media_utils.ts'

// Only six digits get the opaque FF in front. "#fff" is therefore read as the plain number 0xfff,
// with alpha 0. In CSS the alpha moves from the front to the end.
test.each([
  ['#1a2b3c', 0xff1a2b3c, '#1a2b3cff'],
  ['#801A2B3C', 0x801a2b3c, '#1a2b3c80'],
  ['#fff', 0x00000fff, '#000fff00'],
  ['', 0, '#00000000'],
  [null, 0, '#00000000'],
])('the colour text %s', (text, number, css) => {
  expect(colorFromHex(text)).toBe(number)
  expect(cssColor(number)).toBe(css)
})

test('a text that is no colour is refused', () => {
  expect(() => colorFromHex('#12345g')).toThrow(SyntaxError)
})

// One byte less than 2 ** 50 still counts in TB and is rounded up to 1024.00. PB is the last unit
// expected, so 2 ** 60 also reads 1024.
test.each([
  [-5, '-5B'],
  [1023, '1023B'],
  [1536, '1.50KB'],
  ['2048', '2KB'],
  [2 ** 20 + 1024, '1MB'],
  [1.5 * 2 ** 20 + 1, '1.50MB'],
  [BigInt(2 ** 50 - 1), '1024.00TB'],
  [2 ** 60, '1024.00PB'],
])('%s bytes read %s', (size, text) => {
  expect(filesize(size)).toBe(text)
})

test('a size that is no whole number is refused', () => {
  expect(() => filesize('abc')).toThrow('Can not parse the size parameter: ')
})

test('pictures are found by their short names', () => {
  expect(AssetUtils.imgNoX('a.png')).toBe('assets/images/a.png')
  expect(AssetUtils.img('b')).toBe('assets/images/3.0x/b.png')
  expect(AssetUtils.getFeedTagByArticleIndustryName('本地')).toBe('assets/images/tag_local@3x.png')
  expect(AssetUtils.getFeedTagByArticleIndustryName('教育')).toBe('')
})

test('videos are told by the ending of their path', () => {
  // The last path has no dot, so it has no ending.
  expect(['CLIP.MP4', 'a/b.3gp', 'clip.mov', 'mp4'].map(isVideo)).toEqual([
    true,
    true,
    false,
    false,
  ])
})
