import { ComponentBase } from '#packages/plumo_my_chart/mp/core/axis/component_base.ts'
import {
  defaultAxisValueFormatter,
  type ValueFormatter,
} from '#packages/plumo_my_chart/mp/core/value_formatter/value_formatter.ts'

/** An axis: which values it spans, where its labels stand and how it is drawn. */
export abstract class AxisBase extends ComponentBase {
  /** Without one, labels have as many decimals as they need. */
  valueFormatter: ValueFormatter | null = null
  gridColor = '#999'
  gridLineWidth = 1
  axisLineColor = '#999'
  axisLineWidth = 1
  drawGridLines = true
  drawAxisLine = true
  drawLabels = true
  /** The space between the labels and the content. */
  labelMargin = 0

  /** The values that have a label. */
  entries: readonly number[] = []
  /** The number of decimals that the labels need. */
  decimals = 0

  labelCount = 6
  /** Whether there are exactly `labelCount` labels, spread evenly. */
  forceLabels = false
  /** The least distance between two labels. */
  granularity = 0

  axisMinimum = 0
  axisMaximum = 0
  protected hasCustomMinimum = false
  protected hasCustomMaximum = false

  get axisRange(): number {
    return Math.abs(this.axisMaximum - this.axisMinimum)
  }

  get showsLabels(): boolean {
    return this.enabled && this.drawLabels
  }

  setLabelCount(count: number, force = false): void {
    this.labelCount = Math.min(25, Math.max(2, count))
    this.forceLabels = force
  }

  /** Fixes the lower end of the axis, whatever the data are. */
  setAxisMinimum(minimum: number): void {
    this.hasCustomMinimum = true
    this.axisMinimum = minimum
  }

  setAxisMaximum(maximum: number): void {
    this.hasCustomMaximum = true
    this.axisMaximum = maximum
  }

  /** Spans the data, but for the ends that were set. */
  abstract calculate(dataMin: number, dataMax: number): void

  getFormattedLabel(value: number): string {
    return (this.valueFormatter ?? defaultAxisValueFormatter(this.decimals))(value)
  }
}
