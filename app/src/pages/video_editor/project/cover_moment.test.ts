/*
 * Checks that the cover's moment follows its picture while clips are moved, trimmed, cut or
 * deleted. Each case starts from a new project, applies its edits from left to right and compares
 * the resulting engine time.
 */
import { expect, test } from 'vitest'
import {
  coverTimeOf,
  noCover,
  withBoundCover,
  withCoverTime,
} from '#app/pages/video_editor/project/cover_moment.ts'
import { cutClip } from '#app/pages/video_editor/project/edits/cut_clip.ts'
import { deleteClip } from '#app/pages/video_editor/project/edits/delete_clip.ts'
import { orderClips } from '#app/pages/video_editor/project/edits/order_clips.ts'
import { placeTransition } from '#app/pages/video_editor/project/edits/place_transition.ts'
import { trimClip } from '#app/pages/video_editor/project/edits/trim_clip.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { changed } from '#proto/changed.ts'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

type Edit = (project: VideoProjectWrapper) => VideoProjectWrapper

/** A project of three clips, with a cover one second into the second one. */
const project = () => {
  // The clips have the ids 1, 2 and 3, and the second lies from 3 to 7 seconds. Engine time 4 is
  // therefore stored as second 1 of its file.
  const made = sampleProject([{ seconds: 3 }, { seconds: 4 }, { seconds: 5 }])
  return changed(made, { coverModel: withCoverTime(noCover, 4, made.trackAssets) })
}
/**
 * The offset counts from the start of clip 2. The new id 9 goes to the first piece, and the second
 * piece keeps id 2.
 */
const cutAt =
  (offset: number): Edit =>
  (it) =>
    cutClip(it, 2n, offset, 9n)
const without =
  (id: bigint): Edit =>
  (it) =>
    deleteClip(it, id)

// Trimming 0.5 seconds from the left leaves the cover 0.5 seconds into the clip, at 3 + 0.5 = 3.5.
// Trimming 2 seconds would put it at -1, which is held at the clip's start, 3. After a cut at 0.5,
// deleting the first piece also gives 3.5; after a cut at 2, the cover goes with that piece and
// falls back to 0.
test.each<[string, number, ...Edit[]]>([
  ['stays where it was chosen', 4],
  ['moves with its clip', 1, (it) => orderClips(it, [2n, 1n, 3n])],
  ['stays when another clip goes', 1, without(1n)],
  ['goes with its clip', 0, without(2n)],
  ['keeps its picture when the beginning is trimmed', 3.5, (it) => trimClip(it, 2n, 'left', -0.5)],
  ['stays in its clip when it is trimmed away', 3, (it) => trimClip(it, 2n, 'left', -2)],
  [
    'keeps its picture behind a transition',
    3.3,
    (it) => placeTransition(it, 1, VideoTransitionType.SLIDE_LEFT).project,
  ],
  ['belongs to the first piece after a cut', 0, cutAt(2), without(9n)],
  ['belongs to the second piece after a cut', 3.5, cutAt(0.5), without(9n)],
])('the chosen moment %s', (_, seconds, ...edits) => {
  const edited = edits.reduce((before, edit) => edit(before), project())
  expect(coverTimeOf(edited)).toBeCloseTo(seconds)
})

test('the moment of an older draft, which names no clip, finds its clip', () => {
  // The draft has just an engine time. It must be bound before clip 1 is deleted, since second 4
  // lies in clip 2 only on the old timeline.
  const draft = changed(project(), { coverModel: changed(noCover, { coverTimeInSDK: 4 }) })
  expect(coverTimeOf(deleteClip(withBoundCover(draft), 1n))).toBeCloseTo(1)
})
