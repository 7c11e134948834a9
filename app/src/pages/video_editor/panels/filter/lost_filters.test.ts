import { create } from '@bufbuild/protobuf'
import { beforeEach, expect, test, vi } from 'vitest'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { bringFilterBack } from '#app/pages/video_editor/panels/filter/filter_files.ts'
import { bringLostFilters } from '#app/pages/video_editor/panels/filter/lost_filters.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { startIdleEngine } from '#app/pages/video_editor/testing/start_idle_engine.ts'
import { store } from '#app/redux/store.ts'
import { files } from '#platform/files.ts'
import { changed } from '#proto/changed.ts'
import { PMVideoFilterModelSchema } from '#proto/gen/saved_project_pb.js'

vi.mock('#app/pages/video_editor/panels/filter/filter_files.ts')
vi.mock('#app/components/standard/standard_toast_widget.tsx')

startIdleEngine()
files.list = async () => ['sea_breeze.png']

const paths = () =>
  store.getState().videoState.projectWrapper?.trackAssets.map(({ filter }) => filter?.resourceFiles)

beforeEach(() => {
  vi.mocked(bringFilterBack).mockImplementation(async ({ sdkInfo }) => `/now/${sdkInfo?.resAlias}`)
  const project = sampleProject([{ seconds: 3 }, { seconds: 3 }, { seconds: 3 }])
  const files = ['/var/old installation/silver.png', '/support/sea_breeze.png']
  const trackAssets = project.trackAssets.map((clip, index) => {
    const resourceFiles = files.slice(index, index + 1)
    return changed(clip, { filter: create(PMVideoFilterModelSchema, { resourceFiles }) })
  })
  newVideoProject(changed(project, { trackAssets }))
})

test('a filter whose file is gone gets it back, without an undo step', async () => {
  expect(await bringLostFilters()).toBe(true)
  expect(paths()).toEqual([['/now/silver.png'], ['/support/sea_breeze.png'], []])
  expect(store.getState().videoState.undoSnapshots).toEqual([])
})

test('a filter whose file does not come is told, and kept', async () => {
  vi.mocked(bringFilterBack).mockRejectedValue(new Error('offline'))
  expect(await bringLostFilters()).toBe(false)
  expect(showQToast).toHaveBeenCalledWith('滤镜加载失败，请检查网络后重试')
  expect(paths()?.[0]).toEqual(['/var/old installation/silver.png'])
})
