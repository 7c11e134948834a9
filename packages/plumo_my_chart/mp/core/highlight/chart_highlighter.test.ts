/*
 * Checks which point a touch selects when two lines share x values but belong to axes of different
 * scale. Both transformers cover the same square, so a pixel means a different value on each axis,
 * and the candidates compete by their distance in pixels.
 */
import { expect, test } from 'vitest'
import { XAxis } from '#packages/plumo_my_chart/mp/core/axis/x_axis.ts'
import { YAxis } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import { ChartData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
import { LineDataSet } from '#packages/plumo_my_chart/mp/core/data_set/line_data_set.ts'
import { ChartHighlighter } from '#packages/plumo_my_chart/mp/core/highlight/chart_highlighter.ts'
import { Transformer } from '#packages/plumo_my_chart/mp/core/transformer/transformer.ts'
import { ViewPortHandler } from '#packages/plumo_my_chart/mp/core/view_port.ts'

/** A chart of 300 × 300 pixels for x from 0 to 6, the left axis up to 300 and the right one up to 3. */
const transformerUpTo = (max: number) => {
  const viewPort = new ViewPortHandler()
  viewPort.setChartDimens(300, 300)
  viewPort.restrainViewPort(0, 0, 0, 0)
  const [xAxis, yAxis] = [new XAxis(), new YAxis('LEFT')]
  xAxis.calculate(0, 6)
  // Both ends are set and `calculate` is not called, so no room is added and the scale stays at
  // whole numbers.
  yAxis.setAxisMinimum(0)
  yAxis.setAxisMaximum(max)
  const transformer = new Transformer(viewPort)
  transformer.prepare(xAxis, yAxis)
  return transformer
}
const line = (...values: readonly (readonly [x: number, y: number])[]) =>
  new LineDataSet(
    values.map(([x, y]) => ({ x, y })),
    '',
  )
const left = line([0, 0], [3, 100], [5, 200])
const right = line([3, 2.5], [5, 1.5])
right.axisDependency = 'RIGHT'
/**
 * The third line is empty and must yield no candidate.
 */
const highlighter = new ChartHighlighter(new ChartData([left, right, line()]), {
  LEFT: transformerUpTo(300),
  RIGHT: transformerUpTo(3),
})

// One x unit takes 50 pixels, and y pixels count from the top. At x 3 the left point lies at
// height 200 and the right one at 50, so a touch at 60 picks the right axis and one at 190 the
// left. From [0, 100] the right axis is nearer in height, but its point is about 158 pixels away,
// beyond the limit of 100.
test.each([
  ['the nearest day', [215, 110], { dataSetIndex: 0, x: 5, y: 200 }],
  ['the axis with a point at that height', [150, 60], { dataSetIndex: 1, x: 3, y: 2.5 }],
  ['the other axis', [150, 190], { dataSetIndex: 0, x: 3, y: 100 }],
  ['nothing that is too far away', [0, 100], null],
])('a finger means %s', (_, [x = 0, y = 0], point) => {
  const found = highlighter.getHighlight(x, y)
  if (point) expect(found).toMatchObject(point)
  else expect(found).toBeNull()
})
