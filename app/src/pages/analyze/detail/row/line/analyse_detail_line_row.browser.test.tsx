/*
 * Renders the card of the line chart in a browser and checks it by the texts that are drawn and by
 * the bubble in the document. Each test passes its indicators to `show`, which wraps them in a
 * manager, loads both periods and renders the row; the helpers below it then read the current
 * state. Gestures are aimed at positions relative to the chart's box. The watcher of texts and the
 * root are made anew before each test, and the root is unmounted after it.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { type AssetsEffectInfo, readAssetsEffectInfo } from '#app/model/assets_effect_info.ts'
import { AnalyseDetailChartRowDataManager } from '#app/pages/analyze/detail/base/analyse_detail_chart_row_data_manager.ts'
import { AnalyseDetailLineRow } from '#app/pages/analyze/detail/row/line/analyse_detail_line_row.tsx'
import { type DrawnText, watchTexts } from '#packages/plumo_my_chart/testing/drawn_texts.ts'
import { finger, mouse } from '#toolkit/testing/hand.ts'

/** `unitType` is 1 for a ratio, 2 for a count. The days begin on the fifth of January. */
const indicator = (indicatorName: string, unitType: 1 | 2, values: readonly number[]) =>
  readAssetsEffectInfo({
    indicatorCode: 1,
    indicatorName,
    unitType,
    indicatorDots: values.map((y, day) => ({ x: 20260105 + day, y })),
  })
/**
 * The rate is highest on the second day and the clicks on the third, so the figures in the bubble
 * tell which day is marked.
 */
const clickRate = indicator('点击率', 1, [0.02, 0.08, 0.04, 0.05, 0.03, 0.02, 0.06])
const clicks = indicator('点击数', 2, [7000, 8000, 25_000, 9000, 6000, 5000, 4000])

let texts: () => readonly DrawnText[]
let root: ReturnType<typeof createRoot>

beforeEach(() => {
  texts = watchTexts()
  document.body.style.margin = '0'
  root = createRoot(document.body.appendChild(document.createElement('div')))
})
afterEach(() => root.unmount())

/**
 * Without `month` both periods get the very same array. `below` adds empty space under the card,
 * so that the page can scroll.
 */
async function show(
  week: readonly AssetsEffectInfo[],
  { month = week, width = 390, below = 0 } = {},
) {
  const manager = new AnalyseDetailChartRowDataManager(1n, async (_, period) => ({
    data: period === 'week' ? week : month,
  }))
  // Loaded before the first render, so the card starts with its data and not with the spinner.
  await manager.loadInitialData()
  flushSync(() =>
    root.render(
      <div style={{ width }}>
        <AnalyseDetailLineRow manager={manager} />
        <div style={{ height: below }} />
      </div>,
    ),
  )
  // The texts may be drawn later than the elements are in place.
  await expect.poll(() => texts().length).toBeGreaterThan(0)
}

const labels = () => texts().map(({ text }) => text)
const percentages = () => labels().filter((text) => text.endsWith('%'))
const chart = () => page.getByRole('application').element().getBoundingClientRect()
/** The bubble with the values of a day. It opens with a delay, in case of a double tap. */
const infoWindow = () => page.getByRole('button', { name: '点击' })

// The axis ends at the first round percentage that is not below the highest ratio, and has four
// equal steps. 0.83 is above 0.8, and as 90% is not among the round ones, the axis goes up to
// 100%.
test.each([
  [0.08, ['0.0%', '2.5%', '5.0%', '7.5%', '10.0%']],
  [0.8, ['0.0%', '20.0%', '40.0%', '60.0%', '80.0%']],
  [0.83, ['0.0%', '25.0%', '50.0%', '75.0%', '100.0%']],
])('ratios up to %d have an axis of %o', async (highest, expected) => {
  await show([indicator('点击率', 1, [0.01, highest])])
  expect(percentages()).toEqual(expected)
})

// The maximum is the highest count, but at least 10: 7 gives steps of 2.5, and 7600 gives steps of
// 1900. Above 10,000 a label is divided by 10,000, so 15,000 reads 1.5w.
test.each([
  ['low ones from zero', [3, 7], ['0.0', '2.5', '5.0', '7.5', '10.0']],
  ['with five labels for any', [3, 7600], ['0.0', '1900.0', '3800.0', '5700.0', '7600.0']],
  ['high ones from zero, too', [20_000, 60_000], ['0.0', '1.5w', '3.0w', '4.5w', '6.0w']],
])('counts have an axis: %s', async (_, values, expected) => {
  await show([indicator('点击数', 2, values)])
  // Names, dates and percentages are drawn as well, so the list may hold more than these.
  expect(labels()).toEqual(expect.arrayContaining(expected))
})

/**
 * Five lines, one of counts and four of ratios, so that both axes have labels and the legend must
 * find room for five names.
 */
const days = (count: number, name: string) => [
  indicator(`${name}数`, 2, Array(count).fill(18_000)),
  ...Array.from({ length: 4 }, (_, line) => indicator(`${name}${line}`, 1, Array(count).fill(0.9))),
]

// The first, the middle and the last day are labelled. 27 days are the most that `indicator` can
// make, as it adds to the written date: 20260105 + 26 is 20260131, the end of the month.
test.each([
  ['a week', 7, '素材点击', 390, ['01/05', '01/08', '01/11']],
  ['27 days on a small phone', 27, '素材点击', 320, ['01/05', '01/18', '01/31']],
  ['two days', 2, '点击', 360, ['01/05', '01/06']],
  ['a single day between its neighbours', 1, '点击', 360, ['01/04', '01/05', '01/06']],
  ['long names', 7, '每千次曝光的转化成本', 390, ['01/05', '01/08', '01/11']],
])('no label is cut off or lies on another: %s', async (_, count, name, width, dates) => {
  await show(days(count, name), { width })
  expect(labels().filter((text) => text.includes('/'))).toEqual(dates)
  const { width: chartWidth, height } = chart()
  const drawn = texts()
  for (const [index, one] of drawn.entries()) {
    expect(Math.min(one.left, one.top), one.text).toBeGreaterThanOrEqual(-0.5)
    expect(one.right, one.text).toBeLessThanOrEqual(chartWidth + 0.5)
    expect(one.bottom, one.text).toBeLessThanOrEqual(height)
    for (const other of drawn.slice(index + 1)) {
      // Texts that only touch do not count as overlapping. Each pair is compared once.
      const overlap =
        one.left < other.right &&
        other.left < one.right &&
        one.top < other.bottom &&
        other.top < one.bottom
      expect(overlap, `${one.text} on ${other.text}`).toBe(false)
    }
  }
})

test('long names stand on several lines, as large as short ones, and each can be tapped', async () => {
  const names = ['一', '二', '三', '四', '五'].map((digit) => `每千次曝光转化成本之${digit}`)
  // Gives 0 for a name that is not drawn, so polling goes on until all names have the usual
  // height.
  const heightOf = (name: string) => {
    const place = texts().find(({ text }) => text === name)
    return place ? Math.round(place.bottom - place.top) : 0
  }
  await show([indicator('每千次曝光转化成本', 1, [0.1, 0.2])])
  const usual = heightOf('每千次曝光转化成本')
  // The highest counts are 20, 200, 2000, 20,000 and 200,000. Hiding the lines from the last one
  // backwards therefore lowers the top of the right axis by a factor of ten each time.
  await show(names.map((name, index) => indicator(name, 2, [2 * 10 ** (index + 1), 0])))
  await expect.poll(() => names.map(heightOf)).toEqual(names.map(() => usual))

  // The last one has the highest figures.
  expect(labels()).toContain('20.0w')
  for (const [name, highest] of [
    [names[4], '2.0w'],
    [names[3], '2000.0'],
    [names[2], '200.0'],
  ]) {
    // Measured again before each tap, as the chart is drawn anew once a line is hidden and its
    // names may move.
    const { left, top } = chart()
    const place = texts().find(({ text }) => text === name)
    await finger.tap(left + (place?.left ?? 0) + 5, top + (place?.top ?? 0) + 4)
    await expect.poll(labels).toContain(highest)
  }
})

test('a horizontal drag moves the mark by days, a vertical one scrolls the page', async () => {
  await show([clickRate, clicks], { below: 2000 })
  const { left, top } = chart()
  await finger.down(left + 60, top + 120)
  await finger.move(left + 90, top + 120)
  // The second day, with 0.08 and 8000. The next move reaches the third, whose 25,000 is above
  // 10,000 and reads 2.5w.
  await expect.element(infoWindow()).toHaveTextContent('点击率8.0%点击数8000.0')
  await finger.move(left + 130, top + 120)
  await expect.element(infoWindow()).toHaveTextContent('点击率4.0%点击数2.5w')
  await finger.up()
  // A tap on the bubble closes it, so the vertical drag below starts without one.
  await infoWindow().click()
  await expect.element(infoWindow()).not.toBeInTheDocument()

  await finger.down(left + 60, top + 120)
  for (let way = 10; way <= 80; way += 10) await finger.move(left + 60, top + 120 - way)
  await finger.up()
  await expect.poll(() => document.documentElement.scrollTop).toBeGreaterThan(20)
  await expect.element(infoWindow()).not.toBeInTheDocument()
  // The tests share one document, so the scroll position would otherwise stay for the next one.
  window.scrollTo(0, 0)
})

test('the mouse and the arrow keys move the mark; double taps and two fingers do not', async () => {
  await show([clickRate, clicks])
  const { left, top } = chart()
  await finger.doubleTap(left + 100, top + 100)
  await finger.down(left + 100, top + 100, 1)
  await finger.down(left + 200, top + 100, 2)
  await finger.move(left + 60, top + 100, 1)
  await finger.move(left + 240, top + 100, 2)
  await finger.up(2)
  await finger.up(1)
  // Gives a delayed bubble time to open; otherwise its absence would be found too early and prove
  // nothing.
  await new Promise((resolve) => setTimeout(resolve, 400))
  await expect.element(infoWindow()).not.toBeInTheDocument()

  await mouse.down(left + 60, top + 120)
  await mouse.move(left + 90, top + 120)
  await mouse.up()
  await expect.element(infoWindow()).toHaveTextContent('点击率8.0%')
  ;(page.getByRole('application').element() as HTMLElement).focus()
  await userEvent.keyboard('{ArrowRight}')
  await expect.element(infoWindow()).toHaveTextContent('点击率4.0%')
  // From the third day two presses reach the first, with 2.0%. The third press must not lead
  // beyond it.
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}{ArrowLeft}')
  await expect.element(infoWindow()).toHaveTextContent('点击率2.0%')
})

test('a tap on a name hides its line, except the last one, in one period only', async () => {
  // The month needs an array of its own. Hidden lines are kept by array, so with the default one a
  // line hidden in the week would be hidden in the month, too.
  await show([clickRate, clicks], { month: [clickRate, clicks] })
  const tapName = async (name: string) => {
    const { left, top } = chart()
    const place = texts().find(({ text }) => text === name)
    if (!place) throw new Error(`${name} is not drawn`)
    await finger.tap(left + place.left + 5, top + place.top + 4)
  }
  expect(labels()).toContain('2.5w')
  await tapName('点击数')
  // Without counts the right axis has its least range.
  await expect.poll(labels).not.toContain('2.5w')
  expect(labels()).toContain('10.0')

  await tapName('点击率')
  // A tap that must change nothing leaves no new text to poll for, so a fixed wait gives a wrong
  // change time to appear.
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(percentages()).toContain('10.0%')
  await page.getByRole('button', { name: '30天' }).click()
  await expect.poll(labels).toContain('2.5w')
  await page.getByRole('button', { name: '7天' }).click()
  // The chart is made anew when the period changes, but the row keeps the hidden lines and hands
  // them back.
  await expect.poll(labels).not.toContain('2.5w')
  // A second tap takes the line out of the hidden set and shows it again.
  await tapName('点击数')
  await expect.poll(labels).toContain('2.5w')
})
