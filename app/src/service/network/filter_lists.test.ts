/*
 * Checks how the filter lists move from built-in entries to those of the server. Both tests first
 * let the request fail and then answer it, on the same module-wide notifiers, so the second half
 * of a test starts from what the first half left.
 */
import { expect, test } from 'vitest'
import { industries, initIndustryList } from '#app/service/network/industry_list_util.ts'
import {
  initTemplateFilterList,
  templateFilters,
} from '#app/service/network/template_filter_condition_util.ts'
import { replyWith } from '#app/service/network/testing/reply.ts'

test('styles and industries of templates are built in until the server sends its own', async () => {
  // Takes the second entry of both lists, styles before industries, as the expected names rely on
  // that order.
  const names = () => Object.values(templateFilters.value).map(([, second]) => second?.name)
  replyWith(null)
  await initTemplateFilterList()
  expect(names()).toEqual(['轻松愉快', '通用模版'])

  // The id 5 comes twice, so three entries must shrink to two. The empty `classificationList`
  // below must leave the built-in styles in place.
  const industryList = [0, 5, 5].map((industryId) => ({
    industryId,
    industryName: `${industryId}号`,
  }))
  replyWith({ result: 1, data: { classificationList: [], industryList } })
  await initTemplateFilterList()
  expect(names()).toEqual(['轻松愉快', '5号'])
  // One that is named twice would have two tabs.
  expect(templateFilters.value.industries).toHaveLength(2)
})

test('the industries of inspiration are built in until the server sends its own', async () => {
  replyWith(null)
  await initIndustryList()
  expect(industries.value.slice(0, 2)).toMatchObject([{ name: '全部', id: 0n }, { name: '游戏' }])

  const children = [{ industryId: 71, industryName: '甲' }]
  replyWith({
    result: 1,
    data: { adIndustries: [{ industryId: 7, industryName: '乙', children }] },
  })
  await initIndustryList()
  // The reply holds no entry for "all": reading it adds one at the top and one before the children
  // of 乙.
  const all = { name: '全部', id: 0n }
  expect(industries.value).toEqual([
    { ...all, children: [{ name: '全部(默认)', id: 0n }] },
    { name: '乙', id: 7n, children: [all, { name: '甲', id: 71n }] },
  ])
})
