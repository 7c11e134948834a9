/*
 * Checks which length putVideoEffect gives an effect, and when it replaces one or refuses.
 */
import { expect, test } from 'vitest'
import { putVideoEffect } from '#app/pages/video_editor/project/edits/change_video_effects.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'

const effect = { name: '抖动', path: '/effects/shake', fillingMode: 1 }
/**
 * The second clip plays its 8 s in 4 s, so the project lasts 8 s in user time and 12 s in engine
 * time.
 */
const project = sampleProject([{ seconds: 4 }, { seconds: 8, speed: 2 }], { effects: [[6, 2]] })

// Starts are in user time, ranges in engine time. At 3 s the effect that begins at 5 s leaves 2 s:
// one at normal speed and one at double speed, together 3 engine seconds.
test.each([
  [0, { startTime: 0, duration: 3 }],
  [3, { startTime: 3, duration: 3 }],
  [7.5, { startTime: 11, duration: 1 }],
])('an effect at %s s lasts three seconds, or as long as there is room', (start, displayRange) => {
  const { videoEffects } = putVideoEffect(project, 9n, userTimeRange(start, 0), effect)
  expect(videoEffects[1]).toMatchObject({ name: '抖动', fillingMode: 1, base: { displayRange } })
})

test('an effect replaces the one with its id; without room nothing changes', () => {
  const first = putVideoEffect(project, 9n, userTimeRange(0, 0), effect)
  const second = putVideoEffect(first, 9n, userTimeRange(1, 0), { ...effect, name: '闪白' })
  expect(second.videoEffects.map(assetIdOf)).toEqual([401n, 9n])
  expect(second.videoEffects[1]).toMatchObject({ name: '闪白' })
  // The project ends at 8 s, so there is no room.
  expect(putVideoEffect(second, 9n, userTimeRange(8, 0), effect)).toBe(second)
})
