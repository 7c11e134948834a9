/*
 * Feeds loopClip rows of clip length, start and asked duration, then checks the total length, the
 * rounded passes, and that each pass begins where the one before it ended.
 */
import { expect, test } from 'vitest'
import { loopClip } from '#host/engine/transcode/loop_clip.ts'

// With a clip of 4, a start of 2 and 5 asked for, passes of 2, 2 and 1 seconds fill the slot.
test.each([
  ['the stretch that was chosen', [10, 2, 3], 3, '2–5'],
  ['all of the clip, where no length is asked for', [8.29, 0, 0], 8.29, '0–8.29'],
  ['the rest of the clip, where no length is asked for', [10, 4, 0], 6, '4–10'],
  ['a short clip again from where the stretch began', [4, 2, 5], 5, '2–4 2–4 2–3'],
  ['the clip once where hardly anything is missing', [2.95, 0, 3], 3, '0–2.95'],
  ['the clip from its beginning for a time past its end', [4, 4, 3], 3, '0–3'],
  ['a clip of a single picture', [0, 0, 0], 1 / 30, '0–0.03'],
])('takes %s', (_, [clip = 0, start = 0, asked = 0], length, expected) => {
  const taken = loopClip(clip, start, asked)
  expect(taken.length).toBeCloseTo(length)
  const times = taken.passes.map(({ from, to }) => `${+from.toFixed(2)}–${+to.toFixed(2)}`)
  expect(times.join(' ')).toBe(expected)
  let end = 0
  for (const { from, to, at } of taken.passes) {
    expect(at).toBeCloseTo(end)
    end = at + to - from
  }
})
