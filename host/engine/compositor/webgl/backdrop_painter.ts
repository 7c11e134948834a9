/** Fills the frame behind a layer with its own picture: enlarged, darkened, with a Gaussian blur. */

import type { Backdrop } from '#host/engine/compositor/scene.ts'
import {
  blurFragment,
  copyFragment,
  frameVertex,
} from '#host/engine/compositor/webgl/frame_shaders.ts'
import type { LayerPainter, PlacedPicture } from '#host/engine/compositor/webgl/layer_painter.ts'
import { makeProgram, type Program } from '#host/engine/compositor/webgl/program.ts'
import { drawOn, type Surface, type Surfaces } from '#host/engine/compositor/webgl/surfaces.ts'

/** The blur is calculated at an eighth of the resolution. */
const downscale = 8

export class BackdropPainter {
  private readonly blur: Program
  private readonly copy: Program

  constructor(
    private readonly gl: WebGL2RenderingContext,
    private readonly surfaces: Surfaces,
    private readonly layers: LayerPainter,
  ) {
    this.blur = makeProgram(gl, frameVertex, blurFragment)
    this.copy = makeProgram(gl, frameVertex, copyFragment)
  }

  /**
   * Draws the picture small, blurs it in two passes and stretches the result over all of
   * `surface`, replacing what was there.
   */
  draw(picture: PlacedPicture, { blur, darkness }: Backdrop, surface: Surface): void {
    const { gl, surfaces } = this
    const small = surfaces.get('small', downscale)
    drawOn(gl, small)
    // Without this an earlier backdrop would show through a blended picture. The colour is the
    // opaque black set by `Painter.clear`.
    gl.clear(gl.COLOR_BUFFER_BIT)
    this.layers.draw(picture, downscale)
    // Must come after the layer painter, which sets blending to suit its layer.
    gl.disable(gl.BLEND)

    // A share of the longer side, so that the blur looks alike at any resolution: 0.05 on 240 ×
    // 135 gives 12 pixels.
    const radius = blur * Math.max(small.width, small.height)
    const other = surfaces.get('small again', downscale)
    drawOn(gl, other)
    // Sideways first, then upright from the other surface, as a surface cannot be read while it is
    // drawn into.
    this.blur.draw({ frame: small.texture, direction: [1 / small.width, 0], radius })
    drawOn(gl, small)
    this.blur.draw({ frame: other.texture, direction: [0, 1 / small.height], radius })

    drawOn(gl, surface)
    this.copy.draw({ frame: small.texture, light: 1 - darkness })
  }
}
