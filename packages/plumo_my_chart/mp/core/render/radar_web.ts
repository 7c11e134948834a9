import type { YAxis } from '#packages/plumo_my_chart/mp/core/axis/y_axis.ts'
import type { RadarData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
import { MPPointF } from '#packages/plumo_my_chart/mp/core/poolable/point.ts'
import type { ViewPortHandler } from '#packages/plumo_my_chart/mp/core/view_port.ts'

/** In degrees. The first spoke points up, the others follow clockwise. */
const rotationAngle = 270

/** The geometry of a radar chart's web. */
export class RadarWeb {
  constructor(
    private readonly viewPortHandler: ViewPortHandler,
    private readonly data: RadarData,
    private readonly yAxis: YAxis,
  ) {}

  get spokeCount(): number {
    return this.data.maxEntryCount
  }

  /** The radius of the outermost ring, in pixels. */
  get radius(): number {
    return Math.min(this.viewPortHandler.contentWidth, this.viewPortHandler.contentHeight) / 2
  }

  /** The distance from the centre to a value, in pixels. */
  distanceOf(value: number): number {
    const { axisMinimum, axisRange } = this.yAxis
    return ((value - axisMinimum) * this.radius) / axisRange
  }

  /**
   * The point at this distance from the centre on a spoke; a fractional `spoke` lies between two.
   * Callers recycle the point.
   */
  placeAt(distance: number, spoke: number): MPPointF {
    const angle = ((rotationAngle + (360 / this.spokeCount) * spoke) * Math.PI) / 180
    const place = this.viewPortHandler.getContentCenter()
    place.x += distance * Math.cos(angle)
    place.y += distance * Math.sin(angle)
    return place
  }
}

/** Adds the point to the current path, and recycles it. */
export function lineTo(context: CanvasRenderingContext2D, place: MPPointF): void {
  context.lineTo(place.x, place.y)
  MPPointF.recycleInstance(place)
}
