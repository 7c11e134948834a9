import { beforeEach, expect, test, vi } from 'vitest'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { applyFilter } from '#app/pages/video_editor/panels/filter/filter_actions.ts'
import {
  filterCategories,
  noFilter,
} from '#app/pages/video_editor/panels/filter/filter_category.ts'
import {
  bringFilterBack,
  folderOf,
  hasFilterAt,
} from '#app/pages/video_editor/panels/filter/filter_files.ts'
import { lostFilters } from '#app/pages/video_editor/panels/filter/lost_filters.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { startIdleEngine } from '#app/pages/video_editor/testing/start_idle_engine.ts'
import { store } from '#app/redux/store.ts'

vi.mock('#app/pages/video_editor/panels/filter/filter_files.ts')
vi.mock('#app/components/standard/standard_toast_widget.tsx')

startIdleEngine()

const [slow, quick] = filterCategories[1]?.filters ?? []
if (!slow || !quick) throw new Error('there must be two filters')
const clips = () => store.getState().videoState.projectWrapper?.trackAssets
const pathOf = ({ sdkInfo }: typeof slow) => (sdkInfo ? [`/filters/${sdkInfo.resAlias}`] : [])

let arrive: (path: string) => void
beforeEach(() => {
  newVideoProject(sampleProject([{ seconds: 3 }, { seconds: 3 }]))
  const arrival = new Promise<string>((resolve) => {
    arrive = resolve
  })
  vi.mocked(folderOf).mockImplementation(({ id }) => (id === slow.id ? '' : '/filters'))
  vi.mocked(hasFilterAt).mockImplementation(async (path) => path.startsWith('/filters/'))
  vi.mocked(bringFilterBack).mockReturnValue(arrival)
})

test.each([
  ['one clip', 1n, quick, 2n, [slow, quick]],
  ['all clips, of which one gets another', 'all', quick, 2n, [slow, quick]],
  ['a clip that gets another', 1n, quick, 1n, [quick, null]],
  ['a clip that gets none after all', 1n, noFilter, 1n, [null, null]],
  ['a clip, before all get another', 1n, quick, 'all', [quick, quick]],
  ['a clip that is gone by then', 7n, quick, 2n, [null, quick]],
] as const)('a filter loads slowly for %s', async (_, slowFor, next, nextFor, results) => {
  const choice = applyFilter(slow, slowFor)
  await applyFilter(next, nextFor)
  arrive(`/filters/${slow.sdkInfo?.resAlias}`)
  await choice
  expect(clips()?.map(({ filter }) => filter?.resourceFiles ?? [])).toEqual(
    results.map((one) => (one ? pathOf(one) : [])),
  )
})

test('a filter that loads late does not change another project', async () => {
  const choice = applyFilter(slow, 'all')
  newVideoProject(sampleProject([{ seconds: 5 }]))
  arrive('/filters/slow.png')
  await choice
  expect(clips()?.map(({ filter }) => filter)).toEqual([undefined])
})

test('a filter that fails to load is told, and stays in the project as a lost one', async () => {
  vi.mocked(bringFilterBack).mockRejectedValue(new Error('offline'))
  await applyFilter(slow, 'all')
  expect(showQToast).toHaveBeenCalledWith('操作失败，请重试')
  expect(await lostFilters()).toMatchObject([{ filter: slow }])
})
