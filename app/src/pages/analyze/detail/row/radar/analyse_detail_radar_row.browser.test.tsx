import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { type BehaviorData, readBehaviorData } from '#app/model/radar_behavior_data.ts'
import { AnalyseDetailChartRowDataManager } from '#app/pages/analyze/detail/base/analyse_detail_chart_row_data_manager.ts'
import { AnalyseDetailRadarRow } from '#app/pages/analyze/detail/row/radar/analyse_detail_radar_row.tsx'
import { watchTexts } from '#packages/plumo_my_chart/testing/drawn_texts.ts'

const groups = (names: readonly string[], score: number) =>
  names.map((behaviorGroupName) => ({
    behaviorGroupName,
    behaviorInfos: ['3秒播放', '点赞', '看主页'].map((name) => ({ behaviorName: name, score })),
  }))

async function show(data: BehaviorData) {
  const texts = watchTexts()
  const manager = new AnalyseDetailChartRowDataManager(1n, async () => ({ data }))
  await manager.loadInitialData()
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  flushSync(() => root.render(<AnalyseDetailRadarRow manager={manager} />))
  return { root, texts: () => texts().map(({ text }) => text) }
}

test('names the spokes after the behaviours and lists the real scores of three groups', async () => {
  const { root, texts } = await show(
    readBehaviorData({
      industryBehaviorGroups: groups(['播放', '互动'], 5),
      myBehaviorGroups: groups(['播放', '互动', '转化', '其他'], 11.5),
    }),
  )
  // Only behaviours with values on both sides are compared.
  expect(texts()).toHaveLength(6 + 2)
  expect(texts()).toEqual(expect.arrayContaining(['3秒播放', '看主页', '行业均值', '本素材']))
  const headings = page.getByRole('heading', { level: 3 }).elements()
  expect(headings.map(({ textContent }) => textContent)).toEqual(['播放', '互动', '转化'])
  expect(page.getByRole('listitem').first().element().textContent).toBe('3秒播放12')
  root.unmount()
})

test('draws no radar chart if there is nothing to compare', async () => {
  const { root } = await show(
    readBehaviorData({ industryBehaviorGroups: [], myBehaviorGroups: groups(['播放'], 5) }),
  )
  expect(page.getByText('无相关信息').elements()).toHaveLength(1)
  expect(page.getByRole('listitem').elements()).toHaveLength(3)
  root.unmount()
})
