/*
 * Checks where the playhead lands after real edits of a small project. Each row applies one edit
 * to the same sample and compares the start that `playheadAfterEdit` returns. The edits return new
 * projects, so the rows can share the sample and do not depend on their order.
 */
import { expect, test } from 'vitest'
import { changeSpeed } from '#app/pages/video_editor/project/edits/change_speed.ts'
import { deleteClip } from '#app/pages/video_editor/project/edits/delete_clip.ts'
import { placeTransition } from '#app/pages/video_editor/project/edits/place_transition.ts'
import { trimClip } from '#app/pages/video_editor/project/edits/trim_clip.ts'
import { playheadAfterEdit } from '#app/pages/video_editor/project/playhead.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/**
 * The cuts are at 4 and 8, so the playhead at 7 is 3 s into the clip with id 2. At double speed
 * that picture comes after 1.5 s, at 5.5; if the first clip is faster too, at 2 + 1.5 = 3.5.
 */
const project = sampleProject([{ seconds: 4 }, { seconds: 4 }, { seconds: 4 }])
type Edit = (project: VideoProjectWrapper) => VideoProjectWrapper

/** The playhead is 3 s after the start of the second clip. */
test.each<[string, Edit, number]>([
  ['its clip runs faster', (before) => changeSpeed(before, 2n, 2), 5.5],
  ['all clips run faster', (before) => changeSpeed(before, 'all', 2), 3.5],
  ['a later clip runs faster', (before) => changeSpeed(before, 3n, 2), 7],
  ['the clip before is shorter', (before) => trimClip(before, 1n, 'right', -1), 6],
  ['its clip begins later', (before) => trimClip(before, 2n, 'left', -1), 6],
  ['its picture was trimmed away', (before) => trimClip(before, 2n, 'right', -2), 6 - 1 / 30],
  ['all up to its picture was trimmed away', (before) => trimClip(before, 2n, 'left', -3.5), 4.001],
  [
    'a transition mixes its clip with the one before',
    (before) => placeTransition(before, 1, VideoTransitionType.MIX).project,
    6.3,
  ],
  ['another clip has gone', (before) => deleteClip(before, 1n), 7],
  ['all that lay there has gone', (before) => deleteClip(deleteClip(before, 1n), 2n), 4],
])('when %s, the playhead stays at its picture or the nearest one', (_, edit, time) => {
  // Four digits are enough to tell 4.001, just inside the clip, from the cut at 4.
  expect(playheadAfterEdit(userTimeRange(7, 0), project, edit(project)).start).toBeCloseTo(time, 4)
})
