/*
 * Checks how CreationBloc carries its choices over when the shared template filters are replaced
 * while the panel is open. The bloc is built first, so its listener meets the new industries at
 * the assignment.
 */
import { expect, test } from 'vitest'
import { CreationBloc } from '#app/pages/creation/bloc/creation_bloc.ts'
import { templateFilters } from '#app/service/network/template_filter_condition_util.ts'

test('industries that load late join those that are shown, and the choice stays', () => {
  const creation = new CreationBloc()
  const { styles, industries } = templateFilters.value
  const [all, general, beauty] = industries
  if (!all || !general || !beauty) throw new Error('there are no industries')
  creation.selectIndustry(2)
  const chosen = creation.library.value.lists[2]
  creation.openPanel()
  // Index 1 is `general`, which the next filters leave out; index 2, `beauty`, stays.
  creation.mark({ industry: 1 })

  templateFilters.value = { styles, industries: [all, { id: 7n, name: '宠物', type: 0 }, beauty] }
  const { lists, choice } = creation.library.value
  expect(lists.map(({ industry }) => industry.name)).toEqual(['全部', '宠物', beauty.name])
  expect(lists[choice.industry]).toBe(chosen)
  // The marked industry is gone, and "all" is marked instead.
  expect(creation.panel.value?.industry).toBe(0)
})
