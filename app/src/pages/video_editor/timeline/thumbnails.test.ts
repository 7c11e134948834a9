/*
 * Checks that the film strip of a clip stays aligned with playback when the transition before the
 * clip has already shown its beginning.
 */
import { expect, test } from 'vitest'
import { userRangeOf } from '#app/pages/video_editor/project/video_editor_time.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { thumbnailsOf } from '#app/pages/video_editor/timeline/thumbnails.ts'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'

test.each([
  ['cut', VideoTransitionType.NONE, [0, 1, 2]],
  ['transition that has shown 0.7 s of it', VideoTransitionType.SLIDE_LEFT, [-0.7, 0.3, 1.3]],
])('after a %s, thumbnails lie where their frames are played', (_, transition, starts) => {
  // The transition takes 0.7 s off the second clip's place on the timeline, so its first thumbnail
  // starts at 0 - 0.7.
  const project = sampleProject([{ seconds: 3, transition }, { seconds: 3 }])
  const [, clip] = project.trackAssets
  if (!clip) throw new Error('there is no second clip')
  const drawn = { from: 0, to: 20, timeUnit: 1 }
  const thumbnails = thumbnailsOf(clip, userRangeOf(clip, project), drawn, false)
  expect(thumbnails.map(({ time }) => time)).toEqual([0, 1, 2])
  // Rounds to tenths, since 1 - 0.7 is not exactly 0.3 in floating point.
  expect(thumbnails.map(({ start }) => Math.round(10 * start) / 10)).toEqual(starts)
})
