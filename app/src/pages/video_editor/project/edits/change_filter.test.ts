/*
 * Reads two filters from catalogue data and applies them to a project of two clips, one clip first
 * and then both.
 */
import { expect, test } from 'vitest'
import { readFilterCategory } from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { updateFilter } from '#app/pages/video_editor/project/edits/change_filter.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'

/**
 * The second filter has no `sdkInfo`, which is what makes it the one that removes filters.
 */
const [warm, none] =
  readFilterCategory({
    filters: [
      {
        id: 12,
        name: '暖阳',
        resourcePath: '/filters',
        sdkInfo: { intensity: 80, filterType: 9, resAlias: 'warm.png' },
      },
      { id: -100, name: '原片' },
    ],
  }).filters ?? []
// Also narrows both types, so the test below can pass them on without checks.
if (!warm || !none) throw new Error('there must be two filters')

test('a filter applies to one clip or to all, until another one replaces it', () => {
  const project = sampleProject([{ seconds: 3 }, { seconds: 3 }])
  const filters = ({ trackAssets }: typeof project) => trackAssets.map(({ filter }) => filter)
  const one = updateFilter(project, (id) => id === 2n, warm)
  // The number 12 from the catalogue is stored as text.
  const colours = { type: 9, intensity: 80, filterId: '12', filterName: '暖阳' }
  expect(filters(one)).toMatchObject([
    undefined,
    { ...colours, resourceFiles: ['/filters/warm.png'] },
  ])
  expect(filters(updateFilter(one, () => true, warm))).toMatchObject([colours, colours])
  // Removing leaves an empty filter message on the clip, with type 0 and no files, not
  // `undefined`. The clip checked is the one that had the filter first.
  expect(filters(updateFilter(one, () => true, none))[1]).toMatchObject({
    type: 0,
    resourceFiles: [],
  })
})
