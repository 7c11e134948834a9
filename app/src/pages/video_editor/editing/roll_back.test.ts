/*
 * Checks what one undo takes back: a single tap or a whole visit to a panel, but not what the app
 * changed by itself. The edits are the real actions of the panels, run against a fake engine, with
 * covers, toasts and filter files replaced. Each test starts from a new vertical project with a
 * preview and looks at the project in the store after rollBackAction(). Some actions are not
 * awaited, so a test awaits a later change before it undoes them.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { deleteSelected } from '#app/pages/video_editor/editing/delete_selected.ts'
import { adjustProject, changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { updatePreview } from '#app/pages/video_editor/editing/preview_control.ts'
import { rollBackAction } from '#app/pages/video_editor/editing/roll_back.ts'
import { selectElement } from '#app/pages/video_editor/editing/selection.ts'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { disposeState } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { deleteTrack } from '#app/pages/video_editor/panels/clip/clip_actions.ts'
import { applyFilter } from '#app/pages/video_editor/panels/filter/filter_actions.ts'
import { filterCategories } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import * as SoundActions from '#app/pages/video_editor/panels/sound/sound_actions.ts'
import { addTransition } from '#app/pages/video_editor/panels/transition/transition_actions.ts'
import { changeShape } from '#app/pages/video_editor/project/edits/change_shape.ts'
import { changeSpeed } from '#app/pages/video_editor/project/edits/change_speed.ts'
import {
  keyByType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { store } from '#app/redux/store.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { rpcService, serveAppCalls } from '#platform/rpc.ts'
import { changed } from '#proto/changed.ts'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import { VideoEditorChannel } from '#proto/gen/video_editor_pb.js'

vi.mock('#app/components/standard/standard_toast_widget.tsx')
vi.mock('#app/pages/video_editor/cover/cover.ts', () => ({
  prepareCover: async () => {},
  showCover: async () => {},
}))
vi.mock('#app/utils/ui_pixel.ts', () => ({ pt2px: (value: number) => value }))
// Gives the filter a path at once, so that applyFilter() needs no real files.
vi.mock('#app/pages/video_editor/panels/filter/filter_files.ts', () => ({
  bringFilter: async (filter: object) => ({ ...filter, resourcePath: '/filters' }),
}))

const [app, host] = linkPair()
connectHost(app)
serveAppCalls(host, [
  rpcService(VideoEditorChannel, {
    clearAllAE2EffectOnMainTrack: () => {},
    updateVideoProject: () => {},
    createPreview: () => ({ texture: 1n }),
    release: () => {},
    pause: () => {},
    play: () => {},
    seekTo: () => {},
  }),
])

const [warm, cold] = filterCategories[1]?.filters ?? []
// An index may find nothing. Throwing here stops the file at load and lets the code below use the
// filter without a check.
if (!warm || !cold) throw new Error('there must be two filters')
const { VERTICAL_SCALE, LANDSCAPE_SCALE } = PhotoGenerateScaleType

const videoState = () => store.getState().videoState
/** The project without the engine's view of it. */
const project = () => {
  const { projectWrapper } = videoState()
  return projectWrapper && changed(projectWrapper, { videoEditorProject: undefined })
}
/**
 * Compared separately from project(), which leaves this part out, so an undo must restore the
 * engine's clips as well.
 */
const engineClips = () => videoState().projectWrapper?.videoEditorProject?.trackAssets
/**
 * Joins the arguments of all calls, so a second toast or an extra argument would also fail the
 * comparison.
 */
const messages = () => vi.mocked(showQToast).mock.calls.flat()

beforeEach(async () => {
  // Otherwise messages() would still contain the toasts of the previous test.
  vi.clearAllMocks()
  disposeState()
  const sample = sampleProject([{ seconds: 4 }, { seconds: 4 }], {
    music: [[0, 2]],
    subtitles: [[5, 2]],
  })
  // Vertical from the start, so that the landscape case below is a real change.
  newVideoProject(changeShape(sample, VERTICAL_SCALE, 390))
  await updatePreview()
})

const { Music, SubTitle } = VideoEditorTrackType
/**
 * Returns a function, because the table below is built at load, before beforeEach() has opened a
 * project to select from.
 */
const deleteElement = (row: VideoEditorTrackType, id: bigint) => async () => {
  selectElement(keyByType(row, id))
  deleteSelected()
}
// Each row has the end of the test's title, the name of the edit as the undo toast shows it, and
// the edit itself.
test.each([
  ['a clip that was deleted with all that had lain over it', '删除', () => deleteTrack()],
  ['a filter', '修改', () => applyFilter(warm, 'all')],
  ['a sound that was deleted', '删除', deleteElement(Music, 101n)],
  ['a subtitle that was deleted', '删除', deleteElement(SubTitle, 301n)],
  [
    'a transition in front of the first clip',
    '转场',
    () => addTransition(VideoTransitionType.FADE_BLACK, 0),
  ],
  ['whether voices get higher', '修改', async () => SoundActions.updateVideoPitchOn(false)],
  ['the shape of the video', '修改', () => updatePreview(LANDSCAPE_SCALE)],
])('one tap undoes %s, and nothing older', async (_, name, edit) => {
  // An older step, which the undo below must leave alone.
  await changeProject((open) => changeSpeed(open, 2n, 2))
  const before = project()
  const clipsBefore = engineClips()
  await edit()
  // Changes nothing. Awaiting it lets an edit that was not awaited finish first, and it must add
  // no undo step, or the undo would miss the edit under test.
  await changeProject((open) => open)
  // Without this, an edit that did nothing would pass as undone.
  expect(project()).not.toEqual(before)
  await rollBackAction()
  expect(project()).toEqual(before)
  expect(engineClips()).toEqual(clipsBefore)
  expect(store.getState().videoPageState.scaleType).toBe(VERTICAL_SCALE)
  expect(messages()).toEqual([`撤销: ${name}`])
  // What remains is the change of speed from the start of the test.
  expect(videoState().undoSnapshots).toHaveLength(1)
})

test('edits in one visit to a panel are undone together', async () => {
  const before = project()
  // Edits that pass the same symbol share one undo step, even across sounds and filters.
  const visit = Symbol('a visit')
  for (const volume of [0.5, 0.2])
    SoundActions.updateVolumeValue({ assetId: 1n, isAll: true, volume }, visit)
  await applyFilter(warm, 1n, visit)
  const other = Symbol('another visit')
  // This visit ends at volume 0 and must leave no step of its own: the one step counted below
  // belongs to the first visit.
  SoundActions.updateMusicVolume({ assetId: 101n, volumeValue: 0.5 }, other)
  SoundActions.updateMusicVolume({ assetId: 101n, volumeValue: 0 }, other)
  // The first visit has already set the volume of all clips to 0.2, so this adds no step.
  SoundActions.updateVolumeValue({ assetId: 1n, isAll: false, volume: 0.2 })
  // The clip already has speed 1, so this adds no step either.
  await changeProject((open) => changeSpeed(open, 2n, 1))
  expect(videoState().undoSnapshots).toHaveLength(1)
  await rollBackAction()
  expect(project()).toEqual(before)
})

test('changes by the app itself are not undone', async () => {
  await changeProject((open) => changeSpeed(open, 2n, 2))
  await adjustProject((open) => changed(open, { coverUrl: '/cover.webp' }))
  await rollBackAction()
  // The speed is back at 1 but the later cover stays, so an undo must not simply restore the whole
  // earlier project. The empty object matches any first clip.
  expect(project()).toMatchObject({ coverUrl: '/cover.webp', trackAssets: [{}, { speed: 1 }] })
})
