/*
 * Feeds breakLines a table of texts, widths and expected lines. Width is counted in graphemes, so
 * a joined emoji counts as one and no canvas or font is needed.
 */
import { expect, test } from 'vitest'
import { breakLines } from '#toolkit/canvas_text.ts'

/** Monospaced: every character is one wide. */
const measure = (text: string) => [...new Intl.Segmenter().segment(text)].length

// In the second row 的？！ cannot be broken and fills the width of 3, so 真 stands alone. With width 0
// nothing fits, and each character gets its own line, even a closing sign.
test.each([
  ['between any two Chinese signs', '一键生成广告大片', 4, ['一键生成', '广告大片']],
  [
    'no line begins with closing signs',
    '你好，世界！真的？！',
    3,
    ['你好，', '世界！', '真', '的？！'],
  ],
  ['no line ends with opening signs', '他说（你好）《书》', 3, ['他说', '（你', '好）', '《书》']],
  ['dashes and dots stay together', '等等——好吧……', 3, ['等等', '——好', '吧……']],
  [
    'Latin words and numbers stay whole',
    '用iPhone拍video 4K片',
    7,
    ['用iPhone', '拍video', '4K片'],
  ],
  [
    'a word that fits nowhere is cut',
    '看 supercalifragilistic 吧',
    8,
    ['看', 'supercal', 'ifragili', 'stic 吧'],
  ],
  ['emoji stay whole', '👨‍👩‍👧👍🏽❤️🇨🇳', 3, ['👨‍👩‍👧👍🏽❤️', '🇨🇳']],
  ['new lines are kept, empty ones too', '一\n\n二三\r\n四', 9, ['一', '', '二三', '四']],
  ['spaces at the end of a line take no room', 'one two   three', 7, ['one two', 'three']],
  ['a line too narrow for anything still ends', '你好，a', 0, ['你', '好', '，', 'a']],
])('breaks lines: %s', (_, text, width, lines) => {
  expect(breakLines(text, width, measure)).toEqual(lines)
})
