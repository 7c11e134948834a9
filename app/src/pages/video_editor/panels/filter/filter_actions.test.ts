/*
 * Checks which filter each clip ends up with when choices overlap and one of them loads late. Only
 * the download and the toast are mocked, so the test decides when the slow filter arrives while
 * applyFilter changes the project in the store. The table starts a slow choice, lets a second one
 * overtake it, and looks at the coming filters before the arrival and at the clips after it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { applyFilter, comingFilters } from '#app/pages/video_editor/panels/filter/filter_actions.ts'
import {
  type FilterResourceBean,
  filterCategories,
  noFilter,
} from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { bringFilter } from '#app/pages/video_editor/panels/filter/filter_files.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { startIdleEngine } from '#app/pages/video_editor/testing/start_idle_engine.ts'
import { store } from '#app/redux/store.ts'

vi.mock('#app/pages/video_editor/panels/filter/filter_files.ts')
vi.mock('#app/components/standard/standard_toast_widget.tsx')

startIdleEngine()

/**
 * Group 0 holds nothing but noFilter, so the first group with real filters is at index 1.
 */
const [slow, quick] = filterCategories[1]?.filters ?? []
if (!slow || !quick) throw new Error('there must be two filters')
const filters = () =>
  store.getState().videoState.projectWrapper?.trackAssets.map(({ filter }) => filter?.filterName)

let arrive: (filter: FilterResourceBean) => void
beforeEach(() => {
  newVideoProject(sampleProject([{ seconds: 3 }, { seconds: 3 }]))
  const arrival = new Promise<FilterResourceBean>((resolve) => {
    arrive = resolve
  })
  // The slow filter stays pending until a test calls arrive; any other filter is there at once.
  vi.mocked(bringFilter).mockImplementation(async (filter) =>
    filter.id === slow.id ? arrival : { ...filter, resourcePath: '/filters' },
  )
})

// The columns are the clip of the slow choice, the second filter, its clip, and the filter
// expected on clips 1 and 2. In the second row clip 2 has its own choice, quick, while clip 1
// falls back to the one for all, slow.
test.each([
  ['one clip', 1n, quick, 2n, [slow, quick]],
  ['all clips, of which one gets another', 'all', quick, 2n, [slow, quick]],
  ['a clip that gets another', 1n, quick, 1n, [quick, null]],
  ['a clip that gets none after all', 1n, noFilter, 1n, [null, null]],
  ['a clip, before all get another', 1n, quick, 'all', [quick, quick]],
  ['a clip that is gone by then', 7n, quick, 2n, [null, quick]],
] as const)('a filter loads slowly for %s', async (_, slowFor, next, nextFor, results) => {
  // Awaiting this here would hang, since the file comes only with arrive below.
  const choice = applyFilter(slow, slowFor)
  await applyFilter(next, nextFor)
  expect(comingFilters()).toEqual(results.filter((one) => one === slow))
  arrive({ ...slow, resourcePath: '/filters' })
  await choice
  expect(comingFilters()).toEqual([])
  expect(filters()?.map((name) => name || null)).toEqual(results.map((one) => one?.name ?? null))
})

test('a filter that loads late does not change another project', async () => {
  const choice = applyFilter(slow, 'all')
  newVideoProject(sampleProject([{ seconds: 5 }]))
  expect(comingFilters()).toEqual([])
  arrive({ ...slow, resourcePath: '/filters' })
  await choice
  expect(filters()).toEqual([undefined])
})

test('a filter that fails to load is told, and does not change the project', async () => {
  vi.mocked(bringFilter).mockRejectedValue(new Error('offline'))
  // The same object is expected afterwards, not merely an equal one.
  const before = store.getState().videoState.projectWrapper
  await applyFilter(slow, 'all')
  expect(store.getState().videoState.projectWrapper).toBe(before)
  expect(showQToast).toHaveBeenCalledWith('操作失败，请重试')
})
