/*
 * Feeds keptFrames with fake frames that keep a record of which are open, and checks both the
 * times at which frames are shown and that each is closed exactly once.
 */
import { expect, test } from 'vitest'
import { keptFrames } from '#host/engine/transcode/frame_rate.ts'

/** Which frames are shown when, in milliseconds; stops after `most` of them. */
async function shown(times: readonly number[], most = Number.POSITIVE_INFINITY) {
  const open: number[] = []
  async function* frames() {
    for (const time of times) {
      open.push(time)
      yield {
        timestamp: time / 1000,
        // Changes only the timestamp. `time` keeps the original, so "10 at 33" names both.
        setTimestamp(seconds: number) {
          this.timestamp = seconds
        },
        close() {
          const index = open.indexOf(time)
          if (index < 0) throw new Error(`${time} is closed twice`)
          open.splice(index, 1)
        },
        time,
      }
    }
  }
  const kept: string[] = []
  for await (const { time, timestamp } of keptFrames(frames(), 1)) {
    expect(open).toContain(time)
    kept.push(`${time} at ${Math.round(timestamp * 1000)}`)
    // Leaving the loop ends the generator early, which runs its finally blocks.
    if (kept.length === most) break
  }
  expect(open).toEqual([])
  return kept.join(', ')
}

// In the first case 0 moves the turn to 33; 5 waits, is replaced by 10, and 10 is shown at 33
// because 700 is far off.
test.each([
  ['the last of several that come at once', [0, 5, 10, 700], '0 at 0, 10 at 33, 700 at 700'],
  ['one that stands until the end', [0, 500, 510], '0 at 0, 500 at 500, 510 at 533'],
  ['none for the last moment alone', [0, 960, 970], '0 at 0, 960 at 960'],
  [
    'every other one of a fast film',
    [0, 17, 33, 50, 67, 83, 100],
    '0 at 0, 33 at 33, 67 at 67, 100 at 100',
  ],
  [
    'all of a film with jitter',
    [0, 28, 67, 95, 133],
    '0 at 0, 28 at 28, 67 at 67, 95 at 95, 133 at 133',
  ],
])('shows %s', async (_what, times, expected) => {
  expect(await shown(times)).toBe(expected)
})

test('closes all frames, wherever it is stopped', async () => {
  // Stopped after two, 10 is on show while 700 already waits, so both have to be closed.
  for (const most of [1, 2, 3]) await shown([0, 10, 700, 710, 720], most)
})
