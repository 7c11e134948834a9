/*
 * Checks that clips whose saved filter path leads nowhere get a new path, outside the undo
 * history. The mocks play the phone's folders: a path below /now/ exists, any other is lost, and
 * bringing a filter back yields its path below /now/. The filters are found in the real catalogue
 * by the file name at the end of the path.
 */
import { create } from '@bufbuild/protobuf'
import { beforeEach, expect, test, vi } from 'vitest'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { rollBackAction } from '#app/pages/video_editor/editing/roll_back.ts'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { bringFilterBack, hasFilterAt } from '#app/pages/video_editor/panels/filter/filter_files.ts'
import {
  bringLostFilters,
  lostFilters,
} from '#app/pages/video_editor/panels/filter/lost_filters.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { startIdleEngine } from '#app/pages/video_editor/testing/start_idle_engine.ts'
import { store } from '#app/redux/store.ts'
import { changed } from '#proto/changed.ts'
import { PMVideoFilterModelSchema, type VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

vi.mock('#app/pages/video_editor/panels/filter/filter_files.ts')
vi.mock('#app/components/standard/standard_toast_widget.tsx')

startIdleEngine()

const paths = () =>
  store.getState().videoState.projectWrapper?.trackAssets.map(({ filter }) => filter?.resourceFiles)

const withFilters = (project: VideoProjectWrapper, files: readonly string[]) =>
  changed(project, {
    trackAssets: project.trackAssets.map((clip, index) => {
      // A slice gives a clip beyond the last path an empty list: with two paths, the third clip
      // gets [].
      const resourceFiles = files.slice(index, index + 1)
      return changed(clip, { filter: create(PMVideoFilterModelSchema, { resourceFiles }) })
    }),
  })

beforeEach(() => {
  vi.mocked(hasFilterAt).mockImplementation(async (path) => path.startsWith('/now/'))
  vi.mocked(bringFilterBack).mockImplementation(async ({ sdkInfo }) => `/now/${sdkInfo?.resAlias}`)
  const project = sampleProject([{ seconds: 3 }, { seconds: 3 }, { seconds: 3 }])
  newVideoProject(withFilters(project, ['/old/silver.png', '/now/sea_breeze.png']))
})

test('a filter whose file is gone gets it back, without an undo step', async () => {
  await bringLostFilters()
  expect(paths()).toEqual([['/now/silver.png'], ['/now/sea_breeze.png'], []])
  expect(store.getState().videoState.undoSnapshots).toEqual([])
})

test('a filter that comes back by undoing gets its file, too', async () => {
  // This edit takes all paths away, so the search below finds nothing lost. Undoing restores the
  // old path, and no further call follows, hence the poll.
  await changeProject((project) => withFilters(project, []))
  await bringLostFilters()
  await rollBackAction()
  await expect.poll(paths).toEqual([['/now/silver.png'], ['/now/sea_breeze.png'], []])
})

test('a filter whose file does not come is kept, and holds up no other', async () => {
  newVideoProject(
    withFilters(sampleProject([{ seconds: 3 }, { seconds: 3 }]), [
      '/old/silver.png',
      '/old/lime_soda.png',
    ]),
  )
  // Only the first call fails, which is for the first clip's path; the next one uses the mock from
  // beforeEach again.
  vi.mocked(bringFilterBack).mockRejectedValueOnce(new Error('offline'))
  // The rejection comes at the first failure, while the other filter may still be on its way.
  await expect(bringLostFilters()).rejects.toThrow('offline')
  await expect.poll(paths).toEqual([['/old/silver.png'], ['/now/lime_soda.png']])
  // The failed filter still counts as lost, so a later search can try it again.
  expect((await lostFilters()).map(({ filter }) => filter.name)).toEqual(['黑白'])
})
