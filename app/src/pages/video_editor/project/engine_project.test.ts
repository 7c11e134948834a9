/*
 * Checks the conversion of whole projects through `withEngineProject`, so that the converters of
 * clips, sounds, subtitles and overlays are tested together with the matching by ids. Most
 * projects are written as plain initial values, and `engineOf` turns them into messages and
 * returns the engine's part. The test of kept fields calls the conversion itself, because it needs
 * the project from before as well.
 */
import { clone, create, type MessageInitShape } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { withEngineProject } from '#app/pages/video_editor/project/engine_project.ts'
import { AudioChangerType } from '#proto/gen/engine/audio_pb.js'
import { PMVideoTrackAssetType, VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'

const range = (startTime: number, duration: number) => ({ startTime, duration })
const project = (init: MessageInitShape<typeof VideoProjectWrapperSchema>) =>
  create(VideoProjectWrapperSchema, init)
/**
 * Converts without effects. The error also narrows the type, so that tests can read the engine
 * project without checks.
 */
const engineOf = (init: MessageInitShape<typeof VideoProjectWrapperSchema>) => {
  const engine = withEngineProject(project(init), undefined).videoEditorProject
  if (!engine) throw new Error('there is no engine project')
  return engine
}

test('a clip without settings is centred over its own blurred picture', () => {
  // `reverse` is set on an image on purpose: only videos are reversed, so `isReversed` must come
  // out false.
  const [clip] = engineOf({
    trackAssets: [
      {
        base: { assetId: 7n, path: '/a.jpg', clipRange: range(1, 2) },
        type: PMVideoTrackAssetType.TYPE_IMAGE,
        reverse: true,
        speed: 2,
      },
    ],
  }).trackAssets
  expect(clip).toMatchObject({
    assetId: 7n,
    assetPath: '/a.jpg',
    clippedRange: { start: 1, duration: 2 },
    assetSpeed: 2,
    isReversed: false,
    assetTransform: { positionX: 50, positionY: 50, scaleX: 100, scaleY: 100, opacity: 0 },
    paddingAreaOptions: {
      useCurrentFrame: true,
      currentFrameBlurOptions: { gaussianBlurRadius: 0.025, blackAlpha: 0.5 },
    },
  })
})

test('engine fields of other versions are kept; settings that were reset are removed', () => {
  // The engine asset with id 2 has no clip any more and must go, as must the sound with id 3. The
  // one with id 1 has a clip, but with another file and without transition or audio filter.
  const before = project({
    trackAssets: [{ base: { assetId: 1n, path: '/new.jpg' } }],
    videoEditorProject: {
      marginColor: { red: 1 },
      trackAssets: [
        { assetId: 2n, isVocal: true },
        {
          assetId: 1n,
          assetPath: '/lost.mp4',
          probedAssetFile: { path: '/lost.mp4' },
          isVocal: true,
          transitionParam: { duration: 1 },
          audioFilterParam: { enableDenoise: true },
        },
      ],
      audioAssets: [{ assetId: 3n }],
    },
  })
  // The copy has to be made before the conversion, or a change of the input could not be noticed.
  const untouched = clone(VideoProjectWrapperSchema, before)
  const engine = withEngineProject(before, undefined).videoEditorProject
  expect(before).toEqual(untouched)
  expect(engine).toMatchObject({ marginColor: { red: 1 }, audioAssets: [] })
  expect(engine?.trackAssets).toHaveLength(1)
  const [clip] = engine?.trackAssets ?? []
  expect(clip).toMatchObject({ assetId: 1n, isVocal: true, assetPath: '/new.jpg' })
  // Passes only if all three fields are gone, as the chain yields the first one that is set. The
  // probed file goes because it belongs to `/lost.mp4`.
  expect(clip?.transitionParam ?? clip?.audioFilterParam ?? clip?.probedAssetFile).toBeUndefined()
})

test('sounds and subtitles that are bound to a clip move with it', () => {
  // Bound times count in the clip's file. The clip uses it from 2 and is shown from 10, so 5
  // becomes 10 + 5 - 2 = 13.
  const bound = { bindTrackId: 1n, base: { displayRange: range(5, 3) } }
  const engine = engineOf({
    trackAssets: [{ base: { assetId: 1n, displayRange: range(10, 4), clipRange: range(2, 4) } }],
    audioAssets: [bound, { ...bound, bindTrackId: 9n }],
    subtitleAssets: [bound, { ...bound, bindTrackId: 0n }],
    animatedSubAssets: [
      {
        ...bound,
        tms: [12, 13.5, 17].map((pts) => ({ originalTrackAssetPts: pts, mappedTrackAssetPts: 1 })),
      },
    ],
  })
  const starts = [...engine.audioAssets, ...engine.subAssets, ...engine.animatedSubAssets].map(
    ({ displayRange }) => displayRange?.start,
  )
  // In order: a bound sound, one whose clip 9 does not exist, a bound subtitle, one with id 0, and
  // the overlay. Those without a clip keep their 5.
  expect(starts).toEqual([13, 5, 13, 5, 13])
  // The overlay lasts from 13 to 16, so only the key frame at 13.5 is inside, 0.5 after the start.
  expect(engine.animatedSubAssets[0]?.timeMap?.keyFrames).toMatchObject([
    { originalTrackAssetPts: 0.5, mappedTrackAssetPts: 1, lastBazierOut: { x: 0, y: 0 } },
  ])
})

test('voices that the engine does not have are left out', () => {
  // An unknown voice such as 99 does not remove the audio filter; its type becomes the one for no
  // change.
  const clip = (audioChangeType: bigint) => ({ audiofilterModel: { audioChangeType } })
  const { trackAssets } = engineOf({ trackAssets: [clip(8n), clip(99n)] })
  expect(trackAssets.map(({ audioFilterParam }) => audioFilterParam?.audioChangeType)).toEqual([
    AudioChangerType.AUDIO_CHANGER_MINIONS,
    AudioChangerType.AUDIO_CHANGER_NONE,
  ])
})
