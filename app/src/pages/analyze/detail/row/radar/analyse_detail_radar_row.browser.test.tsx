/*
 * Renders the radar card in a real browser with made-up scores and checks both what is drawn on
 * the canvas and what is in the page. Each test passes raw groups through readBehaviorData to
 * show, which loads a manager, mounts the card and returns readers for the drawn texts. Headings
 * and list items are looked up in the whole page, so each test unmounts its card at the end.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { type BehaviorData, readBehaviorData } from '#app/model/radar_behavior_data.ts'
import { AnalyseDetailChartRowDataManager } from '#app/pages/analyze/detail/base/analyse_detail_chart_row_data_manager.ts'
import { AnalyseDetailRadarRow } from '#app/pages/analyze/detail/row/radar/analyse_detail_radar_row.tsx'
import { watchTexts } from '#packages/plumo_my_chart/testing/drawn_texts.ts'

const usual = ['3秒播放', '点赞', '看主页']
/**
 * Gives every behaviour of every group the same score, so only the number and the names of the
 * behaviours tell the groups apart.
 */
const groups = (names: readonly string[], score: number, behaviors: readonly string[] = usual) =>
  names.map((behaviorGroupName) => ({
    behaviorGroupName,
    behaviorInfos: behaviors.map((behaviorName) => ({ behaviorName, score })),
  }))

async function show(data: BehaviorData, width = 390) {
  // Watching has to start before the render, or the first texts drawn would be missed.
  const texts = watchTexts()
  const manager = new AnalyseDetailChartRowDataManager(1n, async () => ({ data }))
  // The data is loaded before the card is mounted, and flushSync finishes the render before show
  // returns, so tests can read the page at once.
  await manager.loadInitialData()
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.width = `${width}px`
  const root = createRoot(frame)
  flushSync(() => root.render(<AnalyseDetailRadarRow manager={manager} />))
  return { root, drawn: texts, texts: () => texts().map(({ text }) => text) }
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
  // The industry has 2 × 3 behaviours and the ad 4 × 3. The smaller count, 6, gives the spokes,
  // and the legend adds two texts.
  expect(texts()).toEqual(expect.arrayContaining(['3秒播放', '看主页', '行业均值', '本素材']))
  const headings = page.getByRole('heading', { level: 3 }).elements()
  expect(headings.map(({ textContent }) => textContent)).toEqual(['播放', '互动', '转化'])
  // The list shows 11.5 rounded to 12, although the chart cuts the same score off at 10.
  expect(page.getByRole('listitem').first().element().textContent).toBe('3秒播放12')
  root.unmount()
})

test.each([
  { length: 8, width: 360, shortened: 0 },
  { length: 10, width: 390, shortened: 0 },
  { length: 14, width: 360, shortened: 6 },
])(
  'keeps the chart large between names of $length characters',
  async ({ length, width, shortened }) => {
    // Twelve equal names make twelve spokes, all with the longest label of the case.
    const behaviors = Array.from({ length: 12 }, () =>
      '播放时长超过三秒以上的人数比例'.slice(0, length),
    )
    const { root, drawn } = await show(
      readBehaviorData({
        industryBehaviorGroups: groups(['播放'], 5, behaviors),
        myBehaviorGroups: groups(['播放'], 5, behaviors),
      }),
      width,
    )
    // The legend is drawn on the same canvas; its two labels do not start with these characters
    // and are left out.
    const names = drawn().filter(({ text }) => text.startsWith('播放'))
    expect(names).toHaveLength(12)
    expect(names.filter(({ text }) => text.endsWith('…'))).toHaveLength(shortened)
    const bottom = Math.max(...names.map((name) => name.bottom))
    // The span from the top of the highest name to the bottom of the lowest one stands for the
    // size of the chart, which long names could squeeze.
    expect(bottom - Math.min(...names.map(({ top }) => top))).toBeGreaterThan(170)
    for (const [index, one] of names.entries()) {
      // Half a pixel is allowed for rounding at either edge of the canvas.
      expect(one.left).toBeGreaterThanOrEqual(-0.5)
      expect(one.right).toBeLessThanOrEqual(page.getByRole('img').element().clientWidth + 0.5)
      for (const other of names.slice(index + 1)) {
        // Two names are clear of each other if one lies wholly to the side of the other, or wholly
        // above or below it. Each pair is checked once.
        const isBeside = one.left >= other.right || other.left >= one.right
        expect(isBeside || one.top >= other.bottom || other.top >= one.bottom).toBe(true)
      }
    }
    root.unmount()
  },
)

test('compares behaviours by their places, whatever the industry calls them', async () => {
  const { root, texts } = await show(
    readBehaviorData({
      industryBehaviorGroups: groups(['互动'], 5, ['播放3秒', '点赞', '']),
      myBehaviorGroups: groups(['互动'], 5),
    }),
  )
  // The spokes carry the ad's own names, even where the industry's name differs or is empty. The
  // comparison is exact, so the order of drawing counts as well.
  expect(texts()).toEqual([...usual, '行业均值', '本素材'])
  root.unmount()
})

test('draws no radar chart if there is nothing to compare', async () => {
  const { root } = await show(
    readBehaviorData({ industryBehaviorGroups: [], myBehaviorGroups: groups(['播放'], 5) }),
  )
  // Without industry groups no pair of scores is left, so the chart gives way to the empty view,
  // while the list still shows the ad's three scores.
  expect(page.getByText('无相关信息').elements()).toHaveLength(1)
  expect(page.getByRole('listitem').elements()).toHaveLength(3)
  root.unmount()
})
