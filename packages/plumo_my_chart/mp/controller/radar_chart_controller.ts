/*
 * Ties radar data to one y axis and a painter, and lets the polygons grow along both phases for
 * one second when the chart appears.
 */
import { Controller } from '#packages/plumo_my_chart/mp/controller/controller.ts'
import { YAxis } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import type { RadarData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
import { RadarChartPainter } from '#packages/plumo_my_chart/mp/painter/radar_chart_painter.ts'

export class RadarChartController extends Controller {
  readonly yAxis = new YAxis('LEFT')
  protected override readonly painter: RadarChartPainter

  constructor(
    readonly data: RadarData,
    /** The height that stays empty below the chart. */
    readonly outsideBottomOffset = 0,
  ) {
    super()
    // The base class, axis and data are in place by now, so the painter receives a controller that
    // already has them.
    this.painter = new RadarChartPainter(this)
  }

  override appear(): void {
    this.animator.animateXY(1000)
  }
}
