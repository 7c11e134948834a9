/*
 * Runs edits and undos against the real store and compares the project and the toasts after each
 * undo. The toast module and the fetching of filters are mocked, and the host end of the link is
 * served by empty handlers. Edits made through the panels become undo steps, while changes made
 * directly with changeProject play the part of the app and must outlast an undo. A fresh project
 * is opened before each test, which also empties the undo stack.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { selectElement } from '#app/pages/video_editor/editing/selection.ts'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import {
  keyByType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/editing/state/track_display_key.ts'
import { rollBackAction } from '#app/pages/video_editor/editing/undo.ts'
import { deleteTrack } from '#app/pages/video_editor/panels/clip/clip_actions.ts'
import { deleteSelected } from '#app/pages/video_editor/panels/delete_selected.ts'
import { applyFilter } from '#app/pages/video_editor/panels/filter/filter_actions.ts'
import { filterCategories } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import {
  updateMusicVolume,
  updateVolumeValue,
} from '#app/pages/video_editor/panels/sound/sound_actions.ts'
import { changeShape } from '#app/pages/video_editor/project/edits/change_shape.ts'
import { changeSpeed } from '#app/pages/video_editor/project/edits/change_speed.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import {
  createTextSubtitleItem,
  titlePartOf,
} from '#app/pages/video_editor/text/video_editor_sub_utils.ts'
import { store } from '#app/redux/store.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { rpcService, serveAppCalls } from '#platform/rpc.ts'
import { changed } from '#proto/changed.ts'
import { VideoEditorChannel } from '#proto/gen/video_editor_pb.js'
import { phoneScreen } from '#toolkit/screen.ts'

vi.mock('#app/components/standard/standard_toast_widget.tsx')
// Gives a filter a fixed resourcePath, so that applying one needs no real filter files.
vi.mock('#app/pages/video_editor/panels/filter/filter_files.ts', () => ({
  bringFilter: async (filter: object) => ({ ...filter, resourcePath: '/filters' }),
}))

const [app, host] = linkPair()
connectHost(app)
serveAppCalls(host, [
  rpcService(VideoEditorChannel, {
    // The handlers do nothing, since the tests look at the store and the toasts, not at what the
    // host receives.
    clearAllAE2EffectOnMainTrack: () => {},
    updateVideoProject: () => {},
  }),
])

const [warm, cold] = filterCategories[1]?.filters ?? []
if (!warm || !cold) throw new Error('there must be two filters')

/**
 * Reduces the project to what the tests compare. A missing or empty filter name becomes null, and
 * the ids of sounds become plain numbers, so that 101n is listed as 101.
 */
const shown = () => {
  const { trackAssets = [], audioAssets = [] } = store.getState().videoState.projectWrapper ?? {}
  return {
    filters: trackAssets.map(({ filter }) => filter?.filterName || null),
    speeds: trackAssets.map(({ speed }) => speed),
    sounds: audioAssets.map((sound) => Number(assetIdOf(sound))),
  }
}
/**
 * Joins the arguments of all toast calls into one list, oldest first; clearing the mocks before
 * each test keeps out earlier toasts.
 */
const messages = () => vi.mocked(showQToast).mock.calls.flat()

beforeEach(() => {
  vi.clearAllMocks()
  newVideoProject(sampleProject([{ seconds: 4 }, { seconds: 4 }], { music: [[0, 2]] }))
})

test('each tap takes back the last edit of any kind and leaves all others', async () => {
  const visit = Symbol('a visit')
  // Both calls share a visit, so they form one step whose snapshot predates the first filter.
  await applyFilter(warm, 1n, visit)
  await applyFilter(cold, 'all', visit)
  selectElement(keyByType(VideoEditorTrackType.Music, 101n))
  deleteSelected()
  // Given no undo type, this change must not cost a tap: the speeds stay [1, 2] through both
  // undos.
  await changeProject((project) => changeSpeed(project, 2n, 2))
  const { speeds } = shown()
  expect(speeds).toEqual([1, 2])

  await rollBackAction()
  // The deletion was the last step, so the sound returns while the filters stay.
  expect(shown()).toEqual({ filters: [cold.name, cold.name], speeds, sounds: [101] })
  await rollBackAction()
  // Both clips go straight to null. The warm filter on the first clip does not reappear, because
  // the visit kept its oldest snapshot.
  expect(shown()).toEqual({ filters: [null, null], speeds, sounds: [101] })
  expect(messages()).toEqual(['撤销: 删除', '撤销: 修改'])
})

test('a visit to a volume is taken back as one, and leaves what was done since', async () => {
  const visit = Symbol('a visit')
  // Lists clips before sounds, so with two clips the sound has index 2.
  const volumes = () => {
    const { trackAssets = [], audioAssets = [] } = store.getState().videoState.projectWrapper ?? {}
    return [...trackAssets, ...audioAssets].map(({ volume }) => volume)
  }
  const volumesBefore = volumes()
  for (const volume of [0.5, 0.2]) updateVolumeValue({ assetId: 1n, isAll: true, volume }, visit)
  // Symbol.for returns the same symbol on both passes, so the two volumes merge into one step. A
  // plain Symbol() here would create a new visit, and a second step, per pass.
  for (const volumeValue of [0.5, 0.2])
    updateMusicVolume({ assetId: 101n, volumeValue }, Symbol.for('another visit'))
  await changeProject((project) => changeSpeed(project, 2n, 2))
  expect(volumes()).toEqual([0.2, 0.2, 0.2])
  await rollBackAction()
  // The sound was changed last, so its visit goes first and the clips keep 0.2.
  expect(volumes()).toEqual([0.2, 0.2, volumesBefore[2]])
  await rollBackAction()
  expect(volumes()).toEqual(volumesBefore)
  expect(shown().speeds).toEqual([1, 2])
})

test('an edit that shows no more costs no tap', async () => {
  await applyFilter(warm, 1n)
  // Taken before the deletion, so that the change below can put the same sounds back.
  const audioAssets = store.getState().videoState.projectWrapper?.audioAssets ?? []
  selectElement(keyByType(VideoEditorTrackType.Music, 101n))
  deleteSelected()
  await changeProject((project) => changed(project, { audioAssets }))
  await rollBackAction()
  expect(shown()).toMatchObject({ filters: [null, null], sounds: [101] })
  expect(messages()).toEqual(['撤销: 修改'])
})

test('a subtitle that comes back wraps in the shape that the video has by then', async () => {
  const { VERTICAL_SCALE, LANDSCAPE_SCALE } = PhotoGenerateScaleType
  // The same width is passed to changeShape below.
  phoneScreen.value = { ...phoneScreen.value, width: 390 }
  const project = sampleProject([{ seconds: 4 }, { seconds: 4 }], { subtitles: [[5, 2]] })
  const subtitleAssets = project.subtitleAssets.map((subtitle) =>
    changed(subtitle, { subtitleItem: createTextSubtitleItem() }),
  )
  // The shape is set before the project opens, so the vertical width is the starting point and not
  // an undo step.
  newVideoProject(changeShape(changed(project, { subtitleAssets }), VERTICAL_SCALE, 390))
  const width = () => {
    const [subtitle] = store.getState().videoState.projectWrapper?.subtitleAssets ?? []
    return subtitle && titlePartOf(subtitle)?.maxTextWidth
  }
  const before = width() ?? 0
  deleteTrack(2n)
  // The subtitle has left with the second clip by now, so this change can reach it only through
  // the snapshot in the undo step.
  await changeProject((open) => changeShape(open, LANDSCAPE_SCALE, 390))
  expect(width()).toBeUndefined()
  await rollBackAction()
  // A width equal to the one before would mean that the snapshot came back in the old vertical
  // shape.
  expect(width()).toBeGreaterThan(before)
})
