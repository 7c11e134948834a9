/*
 * Raw indicator records go through readAssetsEffectInfo and then createEffectChart, and the tests
 * inspect the resulting controller without drawing it. They cover the places of days on the x
 * axis, the order of a line's points, and the choice and range of the y axes.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { readAssetsEffectInfo } from '#app/model/assets_effect_info.ts'
import { createEffectChart } from '#app/pages/analyze/detail/row/line/effect_chart.ts'

afterEach(() => vi.unstubAllEnvs())

test.each([
  ['forward', [20260327, 20260328, 20260329, 20260330, 20260331], ['03/27', '03/29', '03/31']],
  ['back', [20261023, 20261024, 20261025, 20261026, 20261027], ['10/23', '10/25', '10/27']],
])('the middle of a week is its middle day, also when clocks go %s', (_, days, dates) => {
  // Berlin changes its clocks on 29 March and 25 October 2026. If x were the time of local
  // midnight, the first week would span 95 hours, and its middle, 47.5 hours in, would still be 28
  // March.
  vi.stubEnv('TZ', 'Europe/Berlin')
  const indicatorDots = days.map((x) => ({ x, y: 1 }))
  const info = readAssetsEffectInfo({ indicatorName: '点击数', unitType: 2, indicatorDots })
  const { data, xAxis } = createEffectChart([info], null)
  const { min, max } = data.x
  const labels = [min, (min + max) / 2, max].map((x) => xAxis.valueFormatter?.(x))
  expect(labels).toEqual(dates)
})

test('a line goes from day to day, in whatever order the server sends them', () => {
  const days = [20260301, 20260228, 20260227, 20260228]
  // Each y is the place in the sent list, so the expected 2, 3, 0 shows which records survive: of
  // the two for 28 February, the later one wins.
  const indicatorDots = days.map((x, y) => ({ x, y }))
  const { data } = createEffectChart([readAssetsEffectInfo({ indicatorDots })], null)
  expect(data.dataSets[0]?.values.map(({ y }) => y)).toEqual([2, 3, 0])
})

test('the line of an unknown unit uses the left axis, and does not flatten the ratios there', () => {
  const infos = [0.35, 41].map((y, index) =>
    readAssetsEffectInfo({ unitType: [1, 9][index], indicatorDots: [{ x: 20260301, y }] }),
  )
  const { data, axes } = createEffectChart(infos, null)
  expect(data.dataSets.map(({ axisDependency }) => axisDependency)).toEqual(['LEFT', 'LEFT'])
  // The top of the axis comes from 0.35 alone; the 41 of unit 9 is drawn there too but has no say
  // in it.
  expect(axes.LEFT.axisMaximum).toBe(0.4)
})
