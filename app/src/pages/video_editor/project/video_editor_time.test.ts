/*
 * Checks the conversions between engine time and user time, and the text shown for a time. The
 * sample projects differ in the speeds of their clips, because the two clocks only diverge where a
 * speed is not 1. Points are converted in both directions, so that each function is held against
 * its inverse.
 */
import { expect, test } from 'vitest'
import * as VideoEditorTimeTool from '#app/pages/video_editor/project/video_editor_time.ts'
import {
  sdkTimeRange,
  userTimeRange,
} from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'

const fast = sampleProject([{ seconds: 10, speed: 2 }])
/**
 * Lasts 3 + 5 = 8 s in engine time, but 3 + 5 / 0.5 = 13 s in user time.
 */
const mixed = sampleProject([{ seconds: 3 }, { seconds: 5, speed: 0.5 }])
const empty = sampleProject([])

// In the slow clip, engine time 4 is 1 s past the first clip, which gives 3 + 1 / 0.5 = 5.
test.each([
  ['within a fast clip', fast, 4, 2],
  ['at the end', fast, 10, 5],
  ['between two clips', mixed, 3, 3],
  ['within a slow clip', mixed, 4, 5],
  ['at the start', mixed, 0, 0],
])('engine time and user time: %s', (_, { trackAssets }, engine, user) => {
  expect(VideoEditorTimeTool.realCurrentTime(engine, trackAssets).start).toBe(user)
  expect(VideoEditorTimeTool.changeCurrentTimeToTrue(user, trackAssets).start).toBe(engine)
})

test.each([
  [7.99, '00:07'],
  [65.9, '01:05'],
  [3725, '62:05'],
])('%d s read %s', (time, text) => expect(VideoEditorTimeTool.timeFormatter(time)).toBe(text))

test('times past the end are the end', () => {
  expect(VideoEditorTimeTool.realCurrentTime(12, fast.trackAssets).start).toBe(5)
  expect(VideoEditorTimeTool.changeCurrentTimeToTrue(12, fast.trackAssets).start).toBe(10)
  expect(VideoEditorTimeTool.realCurrentTime(1, empty.trackAssets).start).toBe(0)
})

test('ranges can be converted between the clocks and back', () => {
  // The engine range ends at 5, which is 3 + 2 / 0.5 = 7 in user time, so its 3 s become 5 s.
  const user = VideoEditorTimeTool.changeToUserTimeRange(sdkTimeRange(2, 3), mixed)
  expect(user).toEqual(userTimeRange(2, 5))
  expect(VideoEditorTimeTool.changeToSDKTimeRange(user, mixed)).toEqual(sdkTimeRange(2, 3))
})

test('each frame has a time of its own, also in a slow clip after a fast one', () => {
  const project = sampleProject([
    { seconds: 1, speed: 3 },
    { seconds: 2, speed: 0.7 },
  ])
  for (let picture = 1; picture < 180; picture++) {
    const time = picture / 60
    const { start } = VideoEditorTimeTool.realCurrentTime(time, project.trackAssets)
    const back = VideoEditorTimeTool.changeCurrentTimeToTrue(start, project.trackAssets).start
    // Rounding to microseconds costs a little: frame 60 at 1 s becomes 0.333333 and returns as
    // 0.999999.
    expect(back).toBeCloseTo(time, 5)
  }
})
