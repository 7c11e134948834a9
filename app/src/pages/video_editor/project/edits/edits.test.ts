/*
 * Runs the edits of the clip track on small sample projects and checks what becomes of clips,
 * transitions and the elements over them. The tests compare ids, transition types and places, read
 * by the three helpers below. Two clocks matter throughout: engine time counts the seconds of the
 * clips' content, user time the seconds that pass while they play at their speed. Edits that
 * change nothing are checked with `toBe`, since they must return the same object.
 */
import { expect, test } from 'vitest'
import { changeSpeed } from '#app/pages/video_editor/project/edits/change_speed.ts'
import { copyClip } from '#app/pages/video_editor/project/edits/copy_clip.ts'
import { cutClip } from '#app/pages/video_editor/project/edits/cut_clip.ts'
import { deleteClip } from '#app/pages/video_editor/project/edits/delete_clip.ts'
import { orderClips } from '#app/pages/video_editor/project/edits/order_clips.ts'
import {
  placeTransition,
  TransitionUtilsResult,
  transitionAtIndex,
} from '#app/pages/video_editor/project/edits/place_transition.ts'
import { trimClip } from '#app/pages/video_editor/project/edits/trim_clip.ts'
import {
  assetIdOf,
  clipRangeOf,
  displayRangeOf,
  type ProjectElement,
} from '#app/pages/video_editor/project/project_element.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { VideoTransitionType as Transition } from '#proto/gen/engine/clip_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

const { SLIDE_LEFT, FADE_BLACK } = Transition
const { Allowed, HeaderTailer, Duration } = TransitionUtilsResult

const ids = (elements: readonly ProjectElement[]) => elements.map((one) => Number(assetIdOf(one)))
const transitions = ({ trackAssets }: VideoProjectWrapper) =>
  trackAssets.map(({ transitionParam }) => transitionParam?.type)
/** Start and duration in engine time, and the duration in user time. */
const places = (elements: readonly ProjectElement[]) =>
  elements.map((element) => {
    // Sums and differences of decimals are not exact, so rounding to hundredths lets `toEqual`
    // compare them.
    const { startTime, duration } = displayRangeOf(element)
    return [startTime, duration, clipRangeOf(element).duration].map(
      (seconds) => Math.round(seconds * 100) / 100,
    )
  })

test('a cut gives two clips with the same content; the transition stays after the second', () => {
  // The cut at 2 s leaves 2 s for the new clip 9 and 3 s for clip 1, which keeps its id and its
  // transition.
  const before = sampleProject([{ seconds: 5, transition: SLIDE_LEFT }, { seconds: 3 }])
  const project = cutClip(before, 1n, 2, 9n)
  expect(ids(project.trackAssets)).toEqual([9, 1, 2])
  expect(project.trackAssets.slice(0, 2).map(clipRangeOf)).toMatchObject([
    { startTime: 0, duration: 2 },
    { startTime: 2, duration: 3 },
  ])
  expect(transitions(project)).toEqual([undefined, SLIDE_LEFT, undefined])
  // An edit must not alter the project it is given.
  expect(ids(before.trackAssets)).toEqual([1, 2])
})

test('a clip is cut at the playhead, also after a transition that shows its beginning', () => {
  const before = sampleProject([{ seconds: 3, transition: SLIDE_LEFT }, { seconds: 3 }])
  // The transition shows the first 0.7 s of clip 2 while clip 1 still plays. A cut 0.3 s into its
  // visible part therefore lies 1 s into its content, and the halves hold 1 s and 2 s.
  const project = cutClip(before, 2n, 0.3, 9n)
  expect(transitions(project)).toEqual([SLIDE_LEFT, undefined, undefined])
  expect(places(project.trackAssets)).toEqual([
    [0, 3, 3],
    [3, 0.3, 1],
    [3.3, 2, 2],
  ])
  // Here 2.3 + 0.7 is the whole 3 s, which would leave nothing for the second half.
  expect(cutClip(before, 2n, 2.3, 9n)).toBe(before)
})

test.each([
  ['at its start', 1n, 0],
  ['at its end', 1n, 5],
  ['that is gone', 7n, 2],
])('a clip %s is not cut', (_, clipId, offset) => {
  const project = sampleProject([{ seconds: 5 }])
  expect(cutClip(project, clipId, offset, 9n)).toBe(project)
})

test('clips are copied, deleted and put in order by their ids', () => {
  const project = copyClip(sampleProject([{ seconds: 1 }, { seconds: 2 }]), 1n, 9n)
  expect(ids(project.trackAssets)).toEqual([1, 9, 2])
  expect(project.duration).toBe(4)
  const deleted = deleteClip(project, 1n)
  expect(ids(deleted.trackAssets)).toEqual([9, 2])
  expect(deleteClip(deleted, 1n)).toBe(deleted)
  // Clip 9 is not in the list, so it gets the list's length as its place and sorts last.
  expect(ids(orderClips(project, [2n, 1n]).trackAssets)).toEqual([2, 1, 9])
})

test('clips share the time of a transition that shows both', () => {
  const project = sampleProject([{ seconds: 3, transition: SLIDE_LEFT }, { seconds: 3 }])
  // The second clip still has 3 s of content, but 0.7 s of it lies under the transition, so 2.3 s
  // remain as its own place.
  expect(places(project.trackAssets)).toEqual([
    [0, 3, 3],
    [3, 2.3, 3],
  ])
  expect(project.resDuration).toBeCloseTo(5.3)
})

// The trims leave 0.3 s and 0.7 s of clip 2, and the transition needs more than its own 0.7 s. The
// cut leaves 0.5 s in the half that keeps the transition. The deletions leave clip 1 with no clip
// behind it.
test.each<[string, (project: VideoProjectWrapper) => VideoProjectWrapper]>([
  ['the clip behind it', (project) => trimClip(project, 2n, 'right', -2.7)],
  [
    "the clip behind it, to the transition's length",
    (project) => trimClip(project, 2n, 'right', -2.3),
  ],
  ['its own clip', (project) => cutClip(project, 1n, 2.5, 9n)],
  ['the last clip but one', (project) => deleteClip(deleteClip(project, 2n), 3n)],
])('a transition is removed when %s becomes too short, and no clip is lost', (_, edit) => {
  const clips = [{ seconds: 3, transition: SLIDE_LEFT }, { seconds: 3 }, { seconds: 3 }]
  const project = edit(sampleProject(clips))
  expect(transitions(project).every((type) => type === undefined)).toBe(true)
  // A clip with no duration left would count as lost.
  for (const [, duration] of places(project.trackAssets)) expect(duration).toBeGreaterThan(0)
})

test('the last clip keeps only a transition that needs no clip after it', () => {
  const last = (transition: Transition) => [{ seconds: 3 }, { seconds: 3, transition }]
  // The fade shows one clip only, while the slide needs a second one to show.
  expect(transitions(sampleProject(last(FADE_BLACK)))).toEqual([undefined, FADE_BLACK])
  expect(transitions(sampleProject(last(SLIDE_LEFT)))).toEqual([undefined, undefined])
})

test.each([
  ['at the head', 0, SLIDE_LEFT, HeaderTailer],
  ['at the head, showing one clip only', 0, FADE_BLACK, Allowed],
  ['at the tail', 4, SLIDE_LEFT, HeaderTailer],
  ['in front of a clip that is just long enough', 1, SLIDE_LEFT, Allowed],
  ['behind a clip of its own length', 3, SLIDE_LEFT, Duration],
  ['in front of a clip of its own length', 2, SLIDE_LEFT, Duration],
])('a transition %s', (_, position, type, result) => {
  const seconds = [3, 0.71, 0.7, 3]
  const project = sampleProject(seconds.map((length) => ({ seconds: length })))
  const placed = placeTransition(project, position, type)
  expect(placed.result).toBe(result)
  // A refused transition must leave nothing behind at its position.
  expect(transitionAtIndex(position, placed.project)?.type).toBe(
    result === Allowed ? type : undefined,
  )
})

test('a transition does not fit after a first clip that plays too fast', () => {
  // The 1.3 s of content pass the first check of placeTransition, but at double speed they play
  // for 0.65 s, so updateData takes the transition out again.
  const project = sampleProject([{ seconds: 1.3, speed: 2 }, { seconds: 3 }])
  expect(placeTransition(project, 1, SLIDE_LEFT)).toEqual({ project, result: Duration })
})

test('after a change of speed subtitles stay on their pictures, and music keeps its length', () => {
  // At double speed the subtitle still covers engine seconds 4 to 6, now 1 s for the user. The
  // music keeps its 3 s for the user and so spreads over 6 engine seconds.
  const before = sampleProject([{ seconds: 10 }], { music: [[4, 3]], subtitles: [[4, 2]] })
  const project = changeSpeed(before, 'all', 2)
  expect(project.duration).toBe(5)
  expect(places(project.subtitleAssets)).toEqual([[4, 2, 1]])
  expect(places(project.audioAssets)).toEqual([[4, 6, 3]])
  // Clip 1 already has this speed.
  expect(changeSpeed(project, 1n, 2)).toBe(project)
})

test('elements are removed if the project ends less than 0.2 s after their start', () => {
  for (const kind of ['recordings', 'subtitles', 'effects'] as const) {
    const isKept = (start: number) => {
      const project = sampleProject([{ seconds: 8 }], { [kind]: [[start, 0.5]] })
      const { audioAssets, subtitleAssets, videoEffects } = project
      return [...audioAssets, ...subtitleAssets, ...videoEffects].length === 1
    }
    // From 7.79 s there are 0.21 s left until the end at 8 s, from 7.81 s only 0.19 s; 9 s lies
    // behind the end.
    expect([6, 7.79, 7.81, 9].map(isKept)).toEqual([true, true, false, false])
  }
})

test('a subtitle at the end is kept when its clip is sped up, however short it becomes', () => {
  const before = sampleProject([{ seconds: 10 }], { subtitles: [[9.6, 0.4]] })
  const project = changeSpeed(before, 'all', 4)
  // At four times the speed 0.4 s of content play for 0.1 s. The subtitle survives that, so going
  // back to normal speed can give it its full length again.
  expect(places(project.subtitleAssets)).toEqual([[9.6, 0.4, 0.1]])
  expect(places(changeSpeed(project, 'all', 1).subtitleAssets)).toEqual([[9.6, 0.4, 0.4]])
})

test('elements end with the project and make room for the next of their kind', () => {
  // The first clip plays for 2 s, so the project has 8 engine seconds. Starts below are in engine
  // time, lengths in user time.
  const project = sampleProject([{ seconds: 4, speed: 2 }, { seconds: 4 }], {
    music: [
      [0, 1],
      [6, 5],
      [7, 5],
      [7.9, 5],
    ],
    recordings: [
      [4, 2],
      [5, 2],
    ],
    subtitles: [
      [4, 2],
      [5, 9],
    ],
    effects: [[7.9, 1]],
  })
  // Music at 6 s is cut where the next begins. The one at 7 s ends at 7.9 s although the sound
  // starting there is removed for lack of room. Recordings, listed after the music, may overlap:
  // both keep their 2 s.
  expect(places(project.audioAssets)).toEqual([
    [0, 2, 1],
    [6, 1, 1],
    [7, 0.9, 0.9],
    [4, 2, 2],
    [5, 2, 2],
  ])
  // The first subtitle ends where the second begins, and the second ends with the project.
  expect(places(project.subtitleAssets)).toEqual([
    [4, 1, 1],
    [5, 3, 3],
  ])
  expect(project.videoEffects).toEqual([])
})
