/*
 * Checks the timing of `sceneAt` on small projects whose right answers can be worked out by hand.
 * One test samples overlays picture by picture to catch rounding errors where ranges meet; the
 * other adds up the opacity of the fades around the start, a cut and the end.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { sceneAt } from '#host/engine/compositor/scene_at.ts'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'

test('of texts that follow one another without a gap, each picture shows one', () => {
  const duration = 0.1
  const subAssets = Array.from({ length: 60 }, (_, index) => ({
    assetPath: `text ${index}`,
    displayRange: { start: index * duration, duration },
  }))
  const project = create(VideoEditorProjectSchema, { subAssets })
  // 180 pictures at 30 per second cover 6 s, so each text has three. Rounding matters: text 3
  // starts at 3 * 0.1 = 0.30000000000000004, just after picture 9 at 0.3. The array must match in
  // length, so two texts at once fail as well.
  for (let picture = 0; picture < 180; picture++) {
    const { steps } = sceneAt(project, picture / 30, false)
    expect(steps).toMatchObject([{ picture: { path: `text ${Math.floor(picture / 3)}` } }])
  }
})

test('a fade takes its whole length at the ends of a film, and half of it on each side of a cut', () => {
  const fade = { type: VideoTransitionType.FADE_BLACK, duration: 0.7 }
  const clip = { clippedRange: { start: 0, duration: 4 }, transitionParam: fade }
  const project = create(VideoEditorProjectSchema, {
    transitionHead: fade,
    trackAssets: [clip, clip],
  })
  const blackAt = (seconds: number) => {
    const { steps } = sceneAt(project, seconds, false)
    // Without an initial value `reduce` needs at least one step; the clip's layer provides it,
    // even at 8 s.
    return steps.map((step) => (step.kind === 'fade' ? step.opacity : 0)).reduce((a, b) => a + b)
  }
  // The cut is at 4 s and the end at 8 s. At 3.825 s the cut is 0.175 s away, half of its reach of
  // 0.35 s; at 7.65 s the end is 0.35 s away, half of 0.7 s.
  const moments = {
    0: 1,
    0.35: 0.5,
    0.71: 0,
    3.64: 0,
    3.825: 0.5,
    4: 1,
    4.175: 0.5,
    4.36: 0,
    7.29: 0,
    7.65: 0.5,
    8: 1,
  }
  for (const [seconds, opacity] of Object.entries(moments)) {
    expect(blackAt(Number(seconds)), `at ${seconds} s`).toBeCloseTo(opacity)
  }
})
