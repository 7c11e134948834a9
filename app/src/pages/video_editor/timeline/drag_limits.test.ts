/*
 * Checks how far the edges of timeline elements can be dragged, and where elements lie after they
 * are trimmed, moved or stretched. The first tests share one small project and apply each edit to
 * it afresh, so they count on edits leaving their input unchanged. The last test generates films
 * of many lengths and feeds the limits into the edits, to catch rounding that would leave a gap at
 * the end.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { putVideoEffect } from '#app/pages/video_editor/project/edits/change_video_effects.ts'
import { moveElement, stretchElement } from '#app/pages/video_editor/project/edits/place_element.ts'
import { type Edge, trimClip } from '#app/pages/video_editor/project/edits/trim_clip.ts'
import {
  displayRangeOf,
  findById,
  type ProjectElement,
} from '#app/pages/video_editor/project/project_element.ts'
import {
  keyByType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import {
  totalDurationInUserTime,
  userRangeOf,
} from '#app/pages/video_editor/project/video_editor_time.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { dragLimits } from '#app/pages/video_editor/timeline/drag_limits.ts'
import { PMVideoTrackAssetType, VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'

const { Video, Music, Record, SubTitle } = VideoEditorTrackType
const { TYPE_IMAGE, TYPE_VIDEO } = PMVideoTrackAssetType

/**
 * `duration` counts seconds of the file, before the speed applies: 4 s at speed 2 take 2 s on the
 * timeline. The file lasts 10 s, which bounds the right edge.
 */
const clip = (
  id: bigint,
  startTime: number,
  duration: number,
  speed: number,
  type = TYPE_VIDEO,
) => ({
  base: { assetId: id, duration: 10, clipRange: { startTime, duration } },
  speed,
  type,
})
/**
 * `displayRange` is in engine time. It equals user time here, because these elements lie within
 * the first clip, which has speed 1.
 */
const element = (id: bigint, startTime: number, duration: number, fileLength = 0) => ({
  base: {
    assetId: id,
    duration: fileLength,
    clipRange: { startTime: 0, duration },
    displayRange: { startTime, duration },
  },
})
/** 3 s of a film from second 1, 4 s at double speed from second 2, and a photo of 3 s. */
const project = updateData(
  create(VideoProjectWrapperSchema, {
    trackAssets: [clip(1n, 1, 3, 1), clip(2n, 2, 4, 2), clip(3n, 0, 3, 1, TYPE_IMAGE)],
    audioAssets: [
      { type: 1, ...element(11n, 0.5, 1, 1.5) },
      { type: 3, ...element(12n, 0.5, 1, 2) },
      { type: 3, ...element(13n, 1, 1, 2) },
    ],
    subtitleAssets: [element(21n, 0.5, 0.5), element(22n, 1.5, 0.5), element(23n, 2.5, 0.5)],
  }),
)

// The shortest piece is 0.2 s, so a clip of 3 s can shrink by 2.8 s. The fast clip has 2 s of its
// file before its start, which is 1 s of user time. The recording can move to the end of the film
// of 3 + 2 + 3 = 8 s, past its neighbour 13n: 1 - (8 - 0.5) = -6.5.
test.each<[string, VideoEditorTrackType, bigint, Edge, most: number, least: number]>([
  ['a film back to its beginning', Video, 1n, 'left', 1, -2.8],
  ['a film up to its end', Video, 1n, 'right', 6, -2.8],
  ['a fast film, as long as it lasts', Video, 2n, 'left', 1, -1.8],
  ['a photo as far as one likes', Video, 3n, 'right', Number.POSITIVE_INFINITY, -2.8],
  ['a subtitle between its neighbours', SubTitle, 22n, 'left', 0.5, -0.5],
  ['the end of a subtitle to the next', SubTitle, 22n, 'right', 0.5, -0.3],
  ['music to the end of its file', Music, 11n, 'right', 0.5, -0.8],
  ['a recording over others', Record, 12n, 'left', 0.5, -6.5],
])('drags %s', (_, row, id, edge, most, least) => {
  const limits = dragLimits(project, keyByType(row, id), edge)
  expect(limits?.most).toBeCloseTo(most, 5)
  expect(limits?.least).toBeCloseTo(least, 5)
})

test('a trimmed clip ends or begins with the same picture as before, at any speed', () => {
  const rangeOf = (edge: Edge, id: bigint) => {
    const trimmed = findById(trimClip(project, id, edge, 0.5).trackAssets, id)
    return trimmed?.base?.clipRange
  }
  expect(rangeOf('left', 1n)).toMatchObject({ startTime: 0.5, duration: 3.5 })
  expect(rangeOf('right', 1n)).toMatchObject({ startTime: 1, duration: 3.5 })
  // At double speed, 0.5 s of user time uncovers 1 s of the file.
  expect(rangeOf('left', 2n)).toMatchObject({ startTime: 1, duration: 5 })
  // A photo has no earlier pictures to uncover, so its start stays at 0 and only the duration
  // grows.
  expect(rangeOf('left', 3n)).toMatchObject({ startTime: 0, duration: 3.5 })
})

test('elements move and stretch in user time', () => {
  const place = (edited: typeof project) => edited.subtitleAssets.map(displayRangeOf)[2]
  // In the fast clip, a second of user time is two seconds of engine time.
  expect(place(moveElement(project, 23n, 1))).toMatchObject({ startTime: 4, duration: 1 })
  // The end goes from 3 to 4 in user time, which is 3 + 1 * 2 = 5 in engine time.
  expect(place(stretchElement(project, 23n, 1))).toMatchObject({ startTime: 2.5, duration: 2.5 })
})

/** The length of the element and its distance from the end of the film, in user time. */
const atEnd = (film: typeof project, element: ProjectElement | undefined) => {
  if (!element) return 'gone'
  const { start, duration } = userRangeOf(element, film)
  const rest = totalDurationInUserTime(film).duration - start - duration
  // `Math.abs` keeps a tiny negative rest from being printed as -0.000.
  return [duration, Math.abs(rest)].map((seconds) => seconds.toFixed(3)).join(' + ')
}

test.each([0.2, 0.7, 1, 3, 4])(
  'what is added or dragged to the end stays there, in films of any length at speed %f',
  (speed) => {
    const effect = { name: '抖动', path: '/effects/shake', fillingMode: 1 }
    // Whole hundredths keep rounding errors from adding up over the 1100 lengths.
    for (let hundredths = 101; hundredths <= 1200; hundredths += 1) {
      const seconds = hundredths / 100
      const clips = [{ seconds, speed }]
      const empty = sampleProject(clips)
      // The range is empty and starts 0.2 s before the end, so the length expected below has to
      // come from `putVideoEffect`.
      const time = userTimeRange(totalDurationInUserTime(empty).duration - 0.2, 0)
      const added = putVideoEffect(empty, 9n, time, effect)
      expect(atEnd(added, added.videoEffects[0]), `${seconds} s`).toBe('0.200 + 0.000')

      const film = sampleProject(clips, { subtitles: [[0, 0.2]], recordings: [[0, 0.12]] })
      for (const [row, id, length] of [
        [SubTitle, 301n, '0.200'],
        [Record, 201n, '0.120'],
      ] as const) {
        // `least` is negative because it points inwards. For a left edge, inwards is to the right,
        // hence the changed sign in the move.
        const { least = 0 } = dragLimits(film, keyByType(row, id), 'left') ?? {}
        const { subtitleAssets, audioAssets } = moveElement(film, id, -least)
        const moved = findById<ProjectElement>([...subtitleAssets, ...audioAssets], id)
        expect(atEnd(film, moved), `${seconds} s`).toBe(`${length} + 0.000`)
      }
    }
  },
)
