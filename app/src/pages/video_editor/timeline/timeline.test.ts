/*
 * Checks the timeline's arithmetic with small sample projects: limits of the zoom, the height of
 * the playhead's line, which clip is current, where an element fits and how sounds are stacked.
 * The functions are called directly, without rendering and without a store. Three clips of 2 s
 * each are shared by the tests of the playhead and the current clip; the others build projects of
 * their own.
 */
import { expect, test } from 'vitest'
import { SecondBottomSheetType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import * as lookups from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  keyByType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { checkSameTimeList } from '#app/pages/video_editor/timeline/sound_pins.ts'
import * as geometry from '#app/pages/video_editor/timeline/timeline_geometry.ts'

const at = (seconds: number) => userTimeRange(seconds, 0)
const threeClips = sampleProject([{ seconds: 2 }, { seconds: 2 }, { seconds: 2 }])

// The step is the first interval that is not shorter than the unit, so 1.2 goes up to 1.5. Nothing
// on the ladder reaches 30, which falls back to the longest step, 20.
test.each([
  [0.01, 1 / 30, 1 / 30],
  [1.2, 1.2, 1.5],
  [20, 20, 20],
  [30, 20, 20],
])('a time unit of %f s is limited to %f s, and has a tick every %f s', (unit, taken, step) => {
  expect(geometry.checkTimeUnit(unit)).toBe(taken)
  expect(geometry.maxTimeInterval(unit)).toBe(step)
})

test('the line of the playhead covers all rows', () => {
  const { None, Text } = SecondBottomSheetType
  const effect = keyByType(VideoEditorTrackType.MusicEffect, 5n)
  expect(geometry.staticVerLineHeight(threeClips, undefined, None)).toBe(105)
  expect(geometry.staticVerLineHeight(threeClips, effect, None)).toBe(146)
  // The project has no subtitles, so the text sheet leaves a single row to cover.
  expect(geometry.staticVerLineHeight(threeClips, undefined, Text)).toBe(64)
})

test('the current clip is the selected one, or the one in the preview', () => {
  const indexAt = (seconds: number) =>
    lookups.getCurrentTrackAndIndex(threeClips, at(seconds)).index
  // A clip owns its start but not its end: 2 s already belongs to the second clip. Times at or
  // beyond the end of the project, here 6 and 9, stay with the last one.
  expect([0, 1.99, 2, 2.5, 6, 9].map(indexAt)).toEqual([0, 0, 1, 1, 2, 2])
  const selectedKey = keyByType(VideoEditorTrackType.Video, 3n)
  // The time lies in the first clip, so index 2 can only come from the selection.
  const state = { selectedKey, currentTime: at(0) }
  expect(lookups.getCurrentVideoTrack(threeClips, state).index).toBe(2)
  expect(lookups.getCurrentTrackAndIndex(undefined, at(1)).clip).toBeUndefined()
})

test('new elements need at least 0.2 s between their neighbours', () => {
  const project = sampleProject([{ seconds: 10 }], {
    subtitles: [
      [2, 1],
      [5, 2],
    ],
  })
  const { subtitleAssets } = project
  // The subtitles cover 2 to 3 s and 5 to 7 s. At 1.81 only 0.19 s remain before the first, and at
  // 9.9 only 0.1 s before the end of the project. The end of a subtitle, 3, still counts as taken.
  const canAdd = (seconds: number) => lookups.canAddAsset(project, at(seconds), subtitleAssets)
  expect([0, 1.81, 2.5, 3, 4, 9.7, 9.9, 10].map(canAdd)).toEqual([
    ...[true, false, false, false],
    ...[true, true, false, false],
  ])
  expect(lookups.maxDurationWithCurrentTime(at(4), subtitleAssets, project)).toBe(1)
  expect(lookups.maxDurationWithCurrentTime(at(8), subtitleAssets, project)).toBe(2)
  // The room to the left of 5 s reaches back to the end of the first subtitle at 3 s.
  expect(lookups.leftSideMoveDurationWithCheckTime(at(5), subtitleAssets, project)).toBe(2)
})

test('sounds that start at the same place are stacked like cards', () => {
  const recordings = [
    [1, 2],
    [1.01, 2],
    [2, 2],
  ] as const
  const { audioAssets } = sampleProject([{ seconds: 9 }], { recordings })
  // Starts 0.01 s apart count as the same place, so the first sound is raised to 12 above the
  // second's 6. The third stands alone and has 6 as well.
  const offsets = checkSameTimeList(audioAssets, 1)
  expect([...offsets].map(([sound, offset]) => [Number(assetIdOf(sound)), offset])).toEqual([
    [201, 12],
    [202, 6],
    [203, 6],
  ])
})
