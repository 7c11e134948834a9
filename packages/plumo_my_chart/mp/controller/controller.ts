import { Animator } from '#packages/plumo_my_chart/mp/core/animator.ts'
import { XAxis } from '#packages/plumo_my_chart/mp/core/axis/x_axis.ts'
import { Legend } from '#packages/plumo_my_chart/mp/core/legend/legend.ts'
import type { ChartCanvas } from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'
import { ViewPortHandler } from '#packages/plumo_my_chart/mp/core/view_port.ts'
import type { ChartPainter } from '#packages/plumo_my_chart/mp/painter/chart_painter.ts'

/** A chart with its data. Its axes and its legend are set up before it is shown. */
export abstract class Controller {
  readonly xAxis = new XAxis()
  readonly legend = new Legend()
  readonly viewPortHandler = new ViewPortHandler()
  readonly animator = new Animator(() => this.draw())
  protected abstract readonly painter: ChartPainter
  private canvas: ChartCanvas | null = null

  /** Lets its data appear bit by bit. */
  abstract appear(): void

  /** Sets the canvas to draw on; null when the view has unmounted. */
  showOn(canvas: ChartCanvas | null): void {
    this.canvas = canvas
    if (canvas) this.draw()
    else this.animator.reset()
  }

  /** To be called when a font has been loaded, which may make texts wider or narrower. */
  measureAgain(): void {
    this.canvas?.forgetFonts()
    this.painter.dropLayout()
    this.draw()
  }

  draw(): void {
    if (this.canvas) this.painter.paint(this.canvas)
  }
}
