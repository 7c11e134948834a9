/*
 * Runs the actions behind the clip, sound and transition panels on an open project, and checks the
 * clips, the undo steps and the messages that result. Each test starts with a new project of two
 * clips made from the same photo. Some actions are started without waiting for them, so their
 * results are polled from the store.
 */
import { create } from '@bufbuild/protobuf'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { beforeEach, expect, test } from 'vitest'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { getSavePath, VideoEditorResType } from '#app/pages/media/video_editor_res_utils.ts'
import { addTrackAssets } from '#app/pages/video_editor/editing/add_clips.ts'
import * as OpenProjectActions from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import {
  VideoEditorChangeScrollEvent,
  VideoEditorScrollType,
} from '#app/pages/video_editor/editing/video_editor_change_scroll_event.ts'
import { copyTrack } from '#app/pages/video_editor/panels/clip/clip_actions.ts'
import * as SoundActions from '#app/pages/video_editor/panels/sound/sound_actions.ts'
import {
  addTransition,
  applyTransitionToAll,
} from '#app/pages/video_editor/panels/transition/transition_actions.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { newVideoProject } from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { store } from '#app/redux/store.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { changed } from '#proto/changed.ts'
import { VideoTransitionType as Transition } from '#proto/gen/engine/clip_pb.js'
import { MediaSchema } from '#proto/gen/media_pb.js'
import { OverlayLayer } from '#toolkit/overlays.tsx'

startEngine()
const photo = create(MediaSchema, { path: '/external/album/IMG_20260118_173512.jpg', type: 0 })

const frame = document.body.appendChild(document.createElement('div'))
// Rendered synchronously, so that the layer is there before the first action shows a message; the
// tests read messages from the frame's text.
flushSync(() => createRoot(frame).render(<OverlayLayer>{null}</OverlayLayer>))

beforeEach(async () => {
  // Two functions share this name: the inner one builds a project from the media, the outer one
  // opens it.
  OpenProjectActions.newVideoProject(await newVideoProject([photo, photo]))
})

/**
 * These are functions because an edit replaces the state; a value read earlier would be outdated.
 */
const open = () => store.getState().videoState
const clips = () => open().projectWrapper?.trackAssets ?? []
const ids = () => clips().map(assetIdOf)

test('copied and picked clips are added after the clip; a broken file adds nothing', async () => {
  const scrolls: VideoEditorScrollType[] = []
  eventBus.on(VideoEditorChangeScrollEvent).subscribe(({ type }) => scrolls.push(type))
  const [first = 0n, second] = ids()
  // Not awaited yet, so that adding starts while the copy may still be under way. Both new clips
  // belong right after the first.
  const copy = copyTrack()
  await addTrackAssets([photo], first)
  await copy
  const added = expect.any(BigInt)
  await expect.poll(ids).toEqual([first, added, added, second])
  // Two additions, but just one scroll event.
  await expect.poll(() => scrolls).toEqual([VideoEditorScrollType.nextClip])

  const folder = getSavePath(VideoEditorResType.Track, open().projectWrapper?.projectId)
  // The failed import below must leave no files behind, not even those of the intact photos picked
  // with the broken one.
  const before = await files.list(folder)
  const [other, broken] = ['/temporary/other.jpg', '/temporary/broken.mp4']
  await files.copy(photo.path, other)
  await files.writeText(broken, 'no film')
  const picked = [photo, changed(photo, { path: other })]
  await addTrackAssets([...picked, create(MediaSchema, { path: broken, type: 1 })], first)
  expect(await files.list(folder)).toEqual(before)
  await expect.poll(() => frame.textContent).toContain('导入的素材有误，请确认后再导入')
  // Two original clips, the copy and the added photo.
  expect(clips()).toHaveLength(4)
  // The import that failed leaves no undo step.
  expect(open().undoSnapshots.map(({ type }) => type)).toEqual([
    VideoEditorActionType.copy,
    VideoEditorActionType.add,
  ])
})

test('volume, noise reduction and voice can be applied to all clips with one tap', async () => {
  const choice = { assetId: ids()[0] ?? 0n, isAll: true }
  // Three edits in a row without waiting: none may overwrite what another one set. The tap names
  // the first clip, but isAll extends it to both.
  SoundActions.updateAudioChange({ ...choice, changerId: 8 })
  SoundActions.updateVideoNoise({ ...choice, enable: true })
  SoundActions.updateVolumeValue({ ...choice, volume: 0.3 })
  const audiofilterModel = { audioChangeType: 8n, enableDenoise: true }
  const expected = { volume: 0.3, audiofilterModel }
  await expect.poll(clips).toMatchObject([expected, expected])
})

test('a transition is placed where it fits; those of one visit are undone together', async () => {
  const before = open().projectWrapper
  if (!before) throw new Error('there is no project')
  const visit = Symbol('a visit')
  const transitions = () => clips().map(({ transitionParam }) => transitionParam?.type)
  // Place 0 lies before the first clip, where there is no pair of clips to join.
  expect(await addTransition(Transition.SLIDE_LEFT, 0, visit)).toBe(false)
  expect(frame.textContent).toContain('片头/片尾无法使用此转场')
  expect(await addTransition(Transition.SLIDE_LEFT, 1, visit)).toBe(true)
  expect(open().projectWrapper?.duration).toBeCloseTo(5.3)
  await applyTransitionToAll(Transition.MIX, visit)
  // The transition is stored with the clip before the joint, so the last clip has none.
  expect(transitions()).toEqual([Transition.MIX, undefined])

  // Both edits share the visit and make a single step, and the refused one adds none.
  expect(open().undoSnapshots).toMatchObject([{ type: VideoEditorActionType.transition }])
  // The step holds the clips as they were before the first edit of the visit, so undoing skips the
  // state in between.
  expect(open().undoSnapshots[0]?.data.trackAssets).toEqual(before.trackAssets)
})
