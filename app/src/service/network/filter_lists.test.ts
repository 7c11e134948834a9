import { expect, test } from 'vitest'
import * as IndustryListUtil from '#app/service/network/industry_list_util.ts'
import * as TemplateFilterConditionUtil from '#app/service/network/template_filter_condition_util.ts'
import { replyWith } from '#app/service/network/testing/reply.ts'

test('the styles and industries of templates are built in until the server names its own', async () => {
  const { getIndustryList, getStylesList, initTemplateFilterList } = TemplateFilterConditionUtil
  const names = () => [getStylesList(), getIndustryList()].map(([, second]) => second?.name)
  expect(names()).toEqual(['轻松愉快', '通用模版'])
  replyWith(null)
  await initTemplateFilterList()
  expect(names()).toEqual(['轻松愉快', '通用模版'])

  const industryList = [0, 5].map((industryId) => ({ industryId, industryName: `${industryId}号` }))
  replyWith({ result: 1, data: { classificationList: [], industryList } })
  await initTemplateFilterList()
  expect(names()).toEqual(['轻松愉快', '5号'])
})

test('the industries of inspiration come from the server, or else from the app', async () => {
  expect(IndustryListUtil.firstIndustryInfo).toEqual([])
  replyWith(null)
  await IndustryListUtil.initIndustryList()
  const { firstIndustryInfo, secondIndustryInfo } = IndustryListUtil
  expect(firstIndustryInfo.slice(0, 2)).toMatchObject([{ name: '全部', id: 0 }, { name: '游戏' }])
  expect(secondIndustryInfo).toHaveLength(firstIndustryInfo.length)

  const children = [{ industryId: 71, industryName: '甲' }]
  replyWith({
    result: 1,
    data: { adIndustries: [{ industryId: 7, industryName: '乙', children }] },
  })
  await IndustryListUtil.initIndustryList()
  expect(IndustryListUtil.secondIndustryInfo).toEqual([
    [{ name: '全部(默认)', id: 0 }],
    [
      { name: '全部', id: 0 },
      { name: '甲', id: 71 },
    ],
  ])
})
