/*
 * Tries a limit of 3 characters, where 'ab🎬' just fits although its `length` is 4, and 'abcde'
 * passes only because it is shorter than before.
 */
import { expect, test } from 'vitest'
import { lengthCheckWithEmoji } from '#app/pages/video_editor/text/length_check_with_emoji_formatter.ts'

test.each([
  { what: 'counts an emoji once', before: 'ab', edited: 'ab🎬', text: 'ab🎬' },
  { what: 'refuses a longer text whole', before: 'ab', edited: 'ab🎬🎬', text: 'ab' },
  { what: 'lets an older text be shortened', before: 'abcdef', edited: 'abcde', text: 'abcde' },
])('$what', ({ before, edited, text }) =>
  expect(lengthCheckWithEmoji(3)(before, edited)).toBe(text),
)
