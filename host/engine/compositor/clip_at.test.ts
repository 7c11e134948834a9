import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { clipAt } from '#host/engine/compositor/clip_at.ts'
import { TrackAssetSchema, VideoTransitionType } from '#proto/gen/engine/clip_pb.js'

type Clip = MessageInitShape<typeof TrackAssetSchema>

const a: Clip = { assetPath: 'a', clippedRange: { start: 10, duration: 3 } }
const b: Clip = { assetPath: 'b', clippedRange: { start: 0, duration: 4 }, assetSpeed: 2 }
const c: Clip = { assetPath: 'c', clippedRange: { start: 0, duration: 0.2 } }
const mixed = { transitionParam: { type: VideoTransitionType.SLIDE_LEFT, duration: 0.7 } }
const faded = { transitionParam: { type: VideoTransitionType.FADE_BLACK, duration: 0.7 } }

test.each<[what: string, clips: Clip[], seconds: number, clip: string, inFile: number]>([
  ['the beginning of a cut clip', [a, b], 0, 'a', 10],
  ['a time before all', [a, b], -1, 'a', 10],
  ['the border, which belongs to the next clip', [a, b], 3, 'b', 0],
  ['the same border where times were added up', [c, c, c, b], 0.6, 'b', 0],
  ['a fast clip, which takes its natural time', [a, b], 5, 'b', 2],
  ['the end, where the last frame stays', [a, b], 7, 'b', 3.99],
  ['a time after all', [a, b], 100, 'b', 3.99],
  ['a clip whose beginning was mixed in before', [{ ...a, ...mixed }, b], 3, 'b', 0.7],
  ['the earlier end of what is mixed', [{ ...a, ...mixed }, b], 6.2, 'b', 3.9],
  ['a clip after a fade, which mixes nothing', [{ ...a, ...faded }, b], 3, 'b', 0],
  ['a clip that runs backwards', [{ ...a, isReversed: true }, b], 1, 'a', 11.99],
])('finds %s', (_what, clips, seconds, clip, inFile) => {
  const moment = clipAt(
    clips.map((init) => create(TrackAssetSchema, init)),
    seconds,
  )
  expect(moment?.clip.assetPath).toBe(clip)
  expect(moment?.seconds).toBeCloseTo(inFile)
})

test('finds nothing without clips', () => {
  expect(clipAt([], 0)).toBeNull()
})
