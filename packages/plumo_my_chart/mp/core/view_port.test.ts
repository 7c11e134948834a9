/*
 * Checks that the content keeps its offsets when resized, that moving and zooming stay within
 * their limits, and that values and pixels convert both ways. Each test starts with a new view
 * port whose content is 300 wide and 200 high; the expected numbers follow from that.
 */
import { beforeEach, expect, test } from 'vitest'
import { XAxis } from '#packages/plumo_my_chart/mp/core/axis/x_axis.ts'
import { YAxis } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import { Transformer } from '#packages/plumo_my_chart/mp/core/transformer/transformer.ts'
import { ViewPortHandler } from '#packages/plumo_my_chart/mp/core/view_port.ts'

let viewPort: ViewPortHandler

beforeEach(() => {
  viewPort = new ViewPortHandler()
  viewPort.setChartDimens(350, 260)
  viewPort.restrainViewPort(10, 20, 40, 40)
})

test('the content keeps its distance from the edges of another size', () => {
  viewPort.setChartDimens(450, 160)
  expect(viewPort).toMatchObject({ contentLeft: 10, contentTop: 20 })
  expect(viewPort).toMatchObject({ contentRight: 410, contentBottom: 120 })
})

// At scales 2 and 3, transX may lie between -300 and 0, and transY between 0 and 400.
test.each([
  ['no smaller than the content', [0.5, 2000, 0, 0], [1, 1000, 0, 0]],
  ['not beyond its left and lower edge', [2, 3, 10, -5], [2, 3, 0, 0]],
  ['not beyond its right and upper edge', [2, 3, -400, 450], [2, 3, -300, 400]],
  ['as far as it is zoomed', [2, 3, -120, 90], [2, 3, -120, 90]],
])('data are moved and zoomed %s', (_, [scaleX, scaleY, transX, transY], limited) => {
  viewPort.refresh({ scaleX, scaleY, transX, transY } as typeof viewPort.matrixTouch)
  const { matrixTouch } = viewPort
  // Adding 0 turns -0 into 0, which toEqual would tell apart.
  expect(Object.values(matrixTouch).map((value) => value + 0)).toEqual(limited)
})

test('times become pixels and pixels the same times again, also when zoomed', () => {
  const day = 24 * 60 * 60 * 1000
  const start = new Date(2026, 0, 5).getTime()
  const [xAxis, yAxis] = [new XAxis(), new YAxis('LEFT')]
  xAxis.calculate(start, start + 6 * day)
  yAxis.setAxisMinimum(0)
  yAxis.setAxisMaximum(0.1)
  const transformer = new Transformer(viewPort)
  transformer.prepare(xAxis, yAxis)
  expect(transformer.xToPixel(start + 3 * day)).toBeCloseTo(160, 6)
  expect(transformer.yToPixel(0.05)).toBeCloseTo(120, 6)

  // Zooming replaces matrixTouch, but the transformer keeps its old matrix until it is prepared
  // again. Day 4 lies 200 from the left edge of the content; doubled about 150 that becomes 250,
  // so pixel 260.
  viewPort.zoom(2, 1, 150, 0)
  transformer.prepare(xAxis, yAxis)
  expect(transformer.xToPixel(start + 3 * day)).toBeCloseTo(160, 6)
  expect(transformer.xToPixel(start + 4 * day)).toBeCloseTo(260, 6)
  // A precision of -1 allows a difference of less than 5 milliseconds.
  expect(transformer.getValuesByTouchPoint(260, 120).x).toBeCloseTo(start + 4 * day, -1)
})
